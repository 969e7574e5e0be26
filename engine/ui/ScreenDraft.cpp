#include "engine/content/ReadFile.h"
#include "engine/core/Text.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Styles.h"
#include "engine/ui/UIRect.h"

namespace {

bool IsLike(std::string_view field, std::string_view action) {
    auto letters = [](std::string_view text) { return ToLower(Replace(text, "_", "")); };
    return letters(field).find(letters(action)) != std::string::npos;
}

// "Sprite" of a std::shared_ptr<Sprite>, "ZVButton" of a Zavel::UI::ZVButton.
std::string ShortName(const FieldType& type) {
    std::string name = type.name();
    if (name == TypeName<std::string>()) return "text";
    while (name.ends_with('>')) name.pop_back();
    return name.substr(name.find_last_of("<:") + 1);
}

class Drafter {
public:
    explicit Drafter(const ComponentType& type)
        : _type(type),
          _styles(Content::Get<Styles>("styles")),
          _probe(SceneObject::Create("draft", ObjectTemplate::Home())) {
        for (const auto& [name, kind] : _styles->Kinds()) {
            SceneObject& sample = SceneObject::Create(name, _probe);
            UIRect::Ensure(sample);
            for (auto* component : kind.components) sample.Add(*component);
        }
        for (const AssetLocation& screen : Content::Locate("screens", typeid(ObjectTemplate)))
            if (auto items = Outline::Parse(ReadText(screen), screen.file).items; !items.empty()) {
                if (!items[0].Word(1).empty()) _screens.emplace(items[0].Word(1), screen.key);
                NoteClasses(items[0]);
            }
    }
    ~Drafter() { Destroy(*_probe); }

    std::string Write() {
        std::string text = "panel " + std::string(_type.name) + "\n" + Widgets(_type, "    "), others;
        for (const ComponentType* type = &_type; type; type = type->base)
            for (const Field& field : type->fields) others += Setting(field);
        return text + (others.empty() ? "" : "# It also takes these:\n" + others);
    }

private:
    // What other screens make their widgets of a class of: row m_EvolveStars class=Group_EvolveStar
    void NoteClasses(const Outline& line) {
        for (const auto& setting : line.settings)
            if (setting.name == "class") _kinds.emplace(setting.value, line.Word(0));
        for (const Outline& item : line.items) NoteClasses(item);
    }

    // A line for each reference that the class can't do without, and for those of classes inside it.
    std::string Widgets(const ComponentType& owner, const std::string& indent) {
        Ref<Component> self = _probe->Add(owner);
        std::string text;
        for (const ComponentType* type = &owner; type; type = type->base) {
            for (const Field& field : type->fields) {
                void* at = field.at(self.Get());
                if (field.optional) continue;
                if (field.type->refer)
                    text += Widget(owner, field.name, *field.type, at, "", indent);
                else if (field.type->item && field.type->element->refer)
                    text += Widget(owner, field.name, *field.type->element, field.type->item(at, 0),
                                   " copies=2", indent);
            }
        }
        return text;
    }

    std::string Widget(const ComponentType& owner, const std::string& name, const FieldType& type, void* at,
                       const std::string& copies, const std::string& indent) {
        std::string wanted = ShortName(type);
        SceneObject* kind = FindKind(wanted, type, at);
        if (kind) return indent + kind->Name() + " " + name + copies + Click(owner, name, *kind) + "\n";
        auto screen = _screens.find(wanted);
        if (screen != _screens.end()) return indent + screen->second + " " + name + copies + "\n";
        auto known = _kinds.find(wanted);
        const ComponentType* inner = ComponentType::Find(wanted);
        return indent + (known == _kinds.end() ? "group" : known->second) + " " + name + " class=" + wanted +
               copies + "\n" + (inner && inner->make ? Widgets(*inner, indent + "    ") : "");
    }

    // The first kind of widget made of that very class, or else of one derived from it.
    SceneObject* FindKind(const std::string& wanted, const FieldType& type, void* at) {
        if (type.refer(at, *_probe->FindNamed("group"))) return _probe->FindNamed("group").Get();
        SceneObject* found = nullptr;
        for (const auto& sample : _probe->Children()) {
            if (!type.refer(at, *sample)) continue;
            for (const auto& component : sample->Components())
                if (component->Type().name == wanted) return sample.Get();
            if (!found) found = sample.Get();
        }
        return found;
    }

    std::string Click(const ComponentType& owner, const std::string& name, SceneObject& kind) const {
        for (const auto& component : kind.Components()) {
            if (!component->Type().FindField(_styles->FullName("click"))) continue;
            for (const ComponentType* type = &owner; type; type = type->base)
                for (const Action& action : type->actions)
                    if (action.takes.empty() && IsLike(name, action.name))
                        return " click=" + std::string(action.name);
        }
        return {};
    }

    // What stands in the first line of the file, or in lines of its own.
    static std::string Setting(const Field& field) {
        const FieldType& type = *field.type;
        std::string name = field.name;
        if (type.item && !type.element->record.empty()) {
            std::string line = "#     item " + name;
            for (const Field& member : type.element->record) line += " " + std::string(member.name) + "=";
            return line + "\n";
        }
        if (type.parse) {
            std::string label = field.label;
            return "#     " + name + "=  " + (label.empty() ? ShortName(type) : label) + "\n";
        }
        if (type.item && type.element->parse)
            return "#     " + name + "=  " + ShortName(*type.element) + ";...\n";
        bool widget = type.refer || (type.item && type.element->refer);
        return field.optional && widget ? "#     " + name + "  a widget, if you like\n" : "";
    }

    const ComponentType& _type;
    std::shared_ptr<Styles> _styles;
    Ref<SceneObject> _probe;
    std::map<std::string, std::string> _screens, _kinds;  // by the class at their top; by the classes inside
};

}  // namespace

std::string DraftScreen(const ComponentType& type) { return Drafter(type).Write(); }
