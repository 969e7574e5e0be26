#include "engine/ui/Screen.h"
#include "engine/ui/Styles.h"
#include "engine/ui/UIRect.h"

namespace {

bool IsLike(std::string_view field, std::string_view action) {
    auto letters = [](std::string_view text) {
        std::string lower;
        for (char c : text)
            if (c != '_') lower += char(std::tolower(c));
        return lower;
    };
    return letters(field).find(letters(action)) != std::string::npos;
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
        _self = _probe->Add(type);
    }
    ~Drafter() { Destroy(*_probe); }

    std::string Write() {
        std::string text = "panel " + std::string(_type.name) + "\n", values;
        for (const ComponentType* type = &_type; type; type = type->base) {
            for (const Field& field : type->fields) {
                void* at = field.at(_self.Get());
                if (field.type->refer) {
                    text += Widget(field.name, *field.type, at);
                } else if (field.type->item && field.type->element->refer) {
                    std::string line = Widget(field.name, *field.type->element, field.type->item(at, 0));
                    text += line + line;
                } else if (field.type->item && !field.type->element->record.empty()) {
                    values += "#     item " + std::string(field.name);
                    for (const Field& member : field.type->element->record)
                        values += " " + std::string(member.name) + "=";
                    values += "\n";
                } else if (field.type->parse) {
                    values += "#     " + std::string(field.name) + "=  " + field.type->name() + "\n";
                }
            }
        }
        return text + (values.empty() ? "" : "# It also takes these:\n" + values);
    }

private:
    // The first kind of widget that the field can refer to.
    std::string Widget(const char* name, const FieldType& type, void* at) {
        std::string line = "    group " + std::string(name) + " class=" + type.name();
        for (const auto& sample : _probe->Children()) {
            if (!type.refer(at, *sample)) continue;
            line = "    " + sample->Name() + " " + name;
            break;
        }
        for (const ComponentType* owner = &_type; owner; owner = owner->base)
            for (const Action& action : owner->actions)
                if (IsLike(name, action.name)) return line + " click=" + action.name + "\n";
        return line + "\n";
    }

    const ComponentType& _type;
    std::shared_ptr<Styles> _styles;
    Ref<SceneObject> _probe;
    Ref<Component> _self;
};

}  // namespace

std::string DraftScreen(const ComponentType& type) { return Drafter(type).Write(); }
