/*
 * Builds the object tree of a screen from its text, as a template to be copied. A ScreenBuilder
 * parses the text into an Outline, lets the styles fill it in, and walks down it with MakeWidget
 * and Fill, which add components, apply settings and bind widgets to fields of the classes around
 * them. Settings that point to another widget wait in _references until the tree is complete, and
 * the check for unbound fields comes last. A screen named inside another is fetched as a template
 * of its own, and _open catches one that contains itself.
 */
#include "engine/ui/Screen.h"

#include "engine/content/ReadFile.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "engine/ui/LayoutWords.h"
#include "engine/ui/ScreenLinks.h"
#include "engine/ui/Styles.h"
#include "engine/ui/UITextId.h"

using Setting = Outline::Setting;

namespace {

// A value somewhere in a component: a field, an element of a list, a member of a record.
struct Place {
    const FieldType* type = nullptr;
    // Points into the component, so a Place is used at once and looked up again by its path later:
    // a list that grows may move its elements.
    void* at = nullptr;
    explicit operator bool() const { return type != nullptr; }
};

// Follows "[2].icon"; none when there is no such place.
Place Follow(Place place, std::string_view path) {
    while (place && !path.empty()) {
        // The search starts at 1 to pass over the mark that opens the step itself. "[2].icon"
        // gives the step "[2]" and leaves ".icon".
        size_t end = path.find_first_of(".[", 1);
        std::string_view step = path.substr(0, end);
        path = end == path.npos ? std::string_view() : path.substr(end);
        if (step[0] == '[') {
            if (!place.type->item || !step.ends_with(']')) return {};
            size_t index = FieldText<int>::Parse(step.substr(1, step.size() - 2));
            // A negative index has become a huge size_t by now, so this test refuses it too. The
            // bound matters because `item` is also asked for elements past the end, which is how
            // lists grow here.
            if (index > 999) throw FormatException("the index " + std::string(step) + " is out of range");
            place = {place.type->element, place.type->item(place.at, index)};
        } else {
            // Stays empty when the record has no such field, or the value is no record, and that
            // ends the loop.
            Place member;
            for (const Field& field : place.type->record)
                if (field.name == step.substr(1)) member = {field.type, field.at(place.at)};
            place = member;
        }
    }
    return place;
}

Place FindPlace(Component& component, std::string_view path) {
    // For "_stages[0].id" the name is "_stages" and Follow gets "[0].id"; a plain name leaves it
    // an empty path, which returns the field itself.
    std::string_view name = path.substr(0, path.find_first_of(".["));
    const Field* field = component.Type().FindField(name);
    return field ? Follow({field->type, field->at(&component)}, path.substr(name.size())) : Place();
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    // Empty parts count: "a;;b" gives three, and an empty text gives one empty part. The parts are
    // views, so the text must outlive them.
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

// Serves a single Build, as _widgets, _scopes and _references are not reset. The file name is held
// by reference and must outlive the builder.
class ScreenBuilder {
public:
    ScreenBuilder(const std::string& file, std::string key)
        : _file(file), _key(std::move(key)), _styles(Content::Get<Styles>("styles")) {
        // The last step of the constructor, so if fetching the styles throws, no key is left
        // behind that the destructor would not remove.
        _open.push_back(_key);
    }
    ~ScreenBuilder() { _open.pop_back(); }

    std::shared_ptr<ObjectTemplate> Build(std::string_view text) {
        Outline outline = Outline::Parse(text, _file);
        _styles->FillIn(outline, _file);
        if (outline.items.size() != 1)
            Fail(outline.items.empty() ? 1 : outline.items[1].line, "a screen has one widget at the top");
        Outline& top = outline.items[0];
        // On the top line the second word is a class and not a name. It becomes a class= setting,
        // and the object is named after the screen instead.
        std::string className = top.Word(1);
        if (!className.empty()) {
            top.words.pop_back();
            top.settings.insert(top.settings.begin(), {"class", className, top.line});
        }
        auto screen = std::make_shared<ObjectTemplate>(MakeObject(top, ObjectTemplate::Home()));
        // Set before Fill, because Connect stores its links on the top object while the tree is
        // still growing.
        _root = &screen->Object();
        _root->SetName(_key);
        Fill(*_root, top, nullptr);
        // The order matters: a reference may name a widget from the end of the file, so the tree
        // must be complete, and CheckAllBound needs both the fields that are filled here and the
        // names that "none" leaves out.
        for (auto& reference : _references) Resolve(reference);
        for (const Scope& scope : _scopes) CheckAllBound(scope);
        return screen;
    }

private:
    // The components whose fields and operations the widgets inside may name.
    struct Scope {
        std::vector<Ref<Component>> owners;
        // Null for the parts of a kind: they see the components of their kind and nothing further
        // out.
        Scope* outer = nullptr;
        int line = 0;
        // Set for classes named by class=, whose fields CheckAllBound looks at; the components of
        // a kind are not checked.
        bool mustBind = false;
        // Fields that were set to "none" and may therefore stay empty.
        std::set<std::string, std::less<>> leftOut;
    };
    // A setting that names another widget, which may stand further down in the file.
    struct Reference {
        Ref<Component> component;
        // From the component to the field, such as "_stages[0].place"; Resolve follows it again
        // when all lists have their final length.
        std::string path;
        Setting setting;
        Scope* scope;
    };

    [[noreturn]] void Fail(int line, const std::string& text) const {
        throw FormatException(_file + ":" + std::to_string(line) + ": " + text);
    }

    void MakeWidget(const Outline& line, SceneObject& parent, Scope* scope) {
        constexpr int kMost = 20'000;
        // Copies inside copies multiply: three levels of copies=100 would make a million widgets.
        // Each copy and each line with copies= counts once.
        if (++_widgets > kMost) Fail(line.line, "these are too many widgets: copies= is too high");
        auto copies = std::ranges::find(line.settings, "copies", &Setting::name);
        if (copies != line.settings.end()) {
            Outline one = line;
            // The copy of the line loses its copies= setting, otherwise each call below would
            // multiply again.
            one.settings.erase(one.settings.begin() + (copies - line.settings.begin()));
            auto count = TryParse<int>(copies->value);
            if (!count) Fail(copies->line, "copies: \"" + copies->value + "\" is not a whole number");
            // A count of 0 or less makes no widget at all. Copies with a name are bound one by
            // one, so that name has to belong to a list; a single field refuses the second.
            for (int i = *count; i > 0; --i) MakeWidget(one, parent, scope);
            return;
        }
        std::string name = line.Word(1);
        if (line.Word(0) == "item") return AddRecord(line, scope);
        if (line.words.size() > 2) Fail(line.line, "\"" + line.words[2] + "\" is no setting: name=value");
        SceneObject& object = MakeObject(line, parent);
        if (!name.empty()) object.SetName(name);
        Fill(object, line, scope);
        // Comes after Fill, as the field may want a component that Fill has just added. The scope
        // is still the one around the widget, so a widget with a class of its own is bound to the
        // class outside it.
        if (!name.empty()) Bind(object, name, line, scope);
    }

    // A new object for a kind of widget, a copy for another screen file.
    SceneObject& MakeObject(const Outline& line, SceneObject& parent) {
        const std::string& key = line.words[0];
        // A kind wins over a screen file of the same name.
        if (_styles->FindKind(key)) return SceneObject::Create(key, parent);
        // Found here when a screen names itself or, through others, one that is still being built:
        // with A open and then B, a widget "A" in B is refused. Otherwise fetching the template
        // would start over without end.
        if (std::find(_open.begin(), _open.end(), key) != _open.end())
            Fail(line.line, "the screen " + key + " contains itself");
        if (Content::Locate(key, typeid(ObjectTemplate)).empty())
            Fail(line.line, "\"" + key + "\" is neither a kind of widget nor a screen file");
        SceneObject& copy = SceneObject::Clone(Content::Get<ObjectTemplate>(key)->Object(), parent);
        // Replaces the "(Clone)" name, so the widget can be found by its key when its line gives
        // no name.
        copy.SetName(key);
        return copy;
    }

    // Gives an object what its kind, its style and its own line say, and what lies inside it.
    void Fill(SceneObject& object, const Outline& line, Scope* scope) {
        const Styles::Kind* kind = _styles->FindKind(line.words[0]);
        SceneObject* inside = &object;
        if (kind) {
            if (!kind->missing.empty())
                Fail(line.line, "a " + line.words[0] + " needs the class " + kind->missing);
            UIRect::Ensure(object);
            // Filled before the parts are made, so that they can be bound to the components of the
            // kind and call their operations.
            Scope& parts = _scopes.emplace_back(Scope{.line = line.line});
            for (auto* type : kind->components) parts.owners.push_back(object.Add(*type));
            for (const Outline& part : kind->outline.items) MakeWidget(part, object, &parts);
            // The kind's own settings go first, so those of the line below overrule them.
            ApplyAll(object, kind->outline.settings, &parts);
            // Looked up before the line's own items are added, so none of them can be taken for
            // the part.
            if (!kind->inside.empty()) inside = FindPart(object, kind->inside, line.line);
        }
        // Classes are added ahead of the other settings, which may name their fields. From here
        // on, the new scope holds for this line and for what lies inside.
        for (const Setting& setting : line.settings)
            if (setting.name == "class") scope = AddClass(object, setting, scope);
        ApplyAll(object, line.settings, scope);
        for (const Outline& item : line.items) MakeWidget(item, *inside, scope);
    }

    SceneObject* FindPart(SceneObject& object, const std::string& name, int line) {
        Ref<SceneObject> part = object.FindNamed(name);
        if (!part) Fail(line, object.Name() + " has no part \"" + name + "\"");
        return part.Get();
    }

    Scope* AddClass(SceneObject& object, const Setting& setting, Scope* outer) {
        const ComponentType* type = ComponentType::Find(setting.value);
        if (!type) Fail(setting.line, "there is no class " + setting.value);
        Component& component = object.Add(*type);
        // The address is kept as `outer` of further scopes and in references, which works because
        // a deque leaves its elements in place when it grows at the end.
        return &_scopes.emplace_back(Scope{{component}, outer, setting.line, true});
    }

    void ApplyAll(SceneObject& object, std::vector<Setting> settings, Scope* scope) {
        // Lets the words of a line stand in any order: x=10 at=top is applied as at, x, as `at`
        // would wipe out the move. Settings that are no layout words share one number and keep
        // their order in the file.
        std::stable_sort(settings.begin(), settings.end(), [](const Setting& a, const Setting& b) {
            return LayoutWordOrder(a.name) < LayoutWordOrder(b.name);
        });
        std::set<std::string_view> seen;
        // Looks at the names of this list alone; a name that a style sets as well is no clash.
        for (const Setting& setting : settings)
            if (!seen.insert(setting.name).second) Fail(setting.line, setting.name + " is set twice");
        // Styles go first wherever they stand on the line, so the line's own settings overrule
        // them.
        for (const Setting& setting : settings) {
            if (setting.name != "style") continue;
            ApplyStyle(object, setting, scope);
        }
        for (const Setting& setting : settings)
            if (setting.name != "style" && setting.name != "class") Apply(object, setting, scope);
    }

    void ApplyStyle(SceneObject& object, const Setting& setting, Scope* scope) {
        auto* style = _styles->FindStyle(setting.value);
        if (!style) Fail(setting.line, "there is no style \"" + setting.value + "\"");
        for (Setting part : *style) {
            // Errors then point to the line that uses the style. A style inside a style is handled
            // in the same way, and so reports the outermost use.
            part.line = setting.line;
            part.name == "style" ? ApplyStyle(object, part, scope) : Apply(object, part, scope);
        }
    }

    void Apply(SceneObject& object, const Setting& setting, Scope* scope) {
        try {
            if (!TryApply(object, setting.name, setting, scope))
                Fail(setting.line, Describe(object) + " has no \"" + setting.name + "\"");
        } catch (const FormatException& e) {
            // A message that begins with the file has its place already, such as one from Fail in
            // the block above; wrapping it again would give two.
            if (e.Message().starts_with(_file)) throw;
            Fail(setting.line, setting.name + " of " + Describe(object) + ": " + e.Message());
        } catch (const KeyNotFoundException& e) {
            Fail(setting.line, setting.name + " of " + Describe(object) + ": " + e.Message());
        }
    }

    bool TryApply(SceneObject& object, const std::string& name, const Setting& setting, Scope* scope) {
        if (name == "active") return object.SetActive(FieldText<bool>::Parse(setting.value)), true;
        if (name == "tag") return object.tag = setting.value, true;
        if (name == "layer") return object.layer = FieldText<int>::Parse(setting.value), true;
        // The name as written is tried on all components before its full form is tried on any. The
        // first component that has the field takes the value.
        for (const std::string& field : {name, _styles->FullName(name)}) {
            for (const auto& component : object.Components()) {
                Place place = FindPlace(*component, field);
                if (!place || (place.type->refer && setting.quoted))
                    continue;  // a text is for the part of that name
                // Return at once afterwards: Set may add a UITextId to this same object, which can
                // move the list of components that is being walked.
                Set(*component, field, setting, scope);
                return true;
            }
        }
        // Comes after the fields, so a component with a field called "width" gets the value
        // instead of the rectangle.
        if (ApplyLayoutWord(object, name, setting.value)) return true;
        size_t dot = name.find('.');
        // For "title.color" this finds the part "title" and goes on with "color" there; without a
        // dot the whole name is the part's.
        Ref<SceneObject> part = object.FindNamed(name.substr(0, dot));
        if (!part) return false;
        if (dot != name.npos) return TryApply(*part, name.substr(dot + 1), setting, scope);
        // A part named alone stands for the main field of its first component that has one, so
        // title="Shop" can set a text.
        for (const auto& component : part->Components())
            if (auto* main = _styles->FindMain(component->Type()))
                return TryApply(*part, *main, setting, scope);
        return false;
    }

    void Set(Component& component, const std::string& path, const Setting& setting, Scope* scope) {
        Place place = FindPlace(component, path);
        if (place.type->item) {
            // New elements go behind those that are there already: with two in the list, "a;b"
            // fills [2] and [3]. What a kind or a style has put in therefore stays.
            size_t first = place.type->count(place.at);
            if (setting.value == "none" && scope) return void(scope->leftOut.emplace(path));
            for (std::string_view part : Split(setting.value, ';')) {
                Setting element{setting.name, std::string(part), setting.line, setting.quoted};
                Set(component, path + "[" + std::to_string(first++) + "]", element, scope);
            }
        } else if (place.type->refer) {
            // Not looked up yet, since the widget may not have been made.
            _references.push_back({component, path, setting, scope});
        } else if (place.type->connect) {
            Connect(component, path, setting, scope);
        } else if (IsTextId(component, path, setting)) {
            component.Holder().GetOrAdd<UITextId>().id = FieldText<int>::Parse(setting.value);
        } else if (place.type->parse) {
            place.type->parse(place.at, setting.value);
        } else {
            throw FormatException("a " + place.type->name() + " can't be written in a screen file");
        }
    }

    // text=2712 is a text of the app's, text="2712" just that.
    static bool IsTextId(Component& component, const std::string& path, const Setting& setting) {
        // A single character other than a digit makes it plain text, so text=-5 is shown as it
        // stands.
        return path == "text" && !setting.quoted && dynamic_cast<UIText*>(&component) &&
               setting.value.find_first_not_of("0123456789") == setting.value.npos;
    }

    // "Close" or "Open(3,Shop)": an operation of the nearest class around the control that has one of that
    // name.
    void Connect(Component& control, const std::string& event, const Setting& setting, const Scope* scope) {
        // "Open(3,Shop)" gives the name "Open", and ReadArguments gets "(3,Shop)". Without a
        // bracket the name is the whole text and the arguments are empty.
        std::string_view text = setting.value, name = text.substr(0, text.find('('));
        std::string classes;
        // From the nearest scope outwards; the first operation of that name is taken, and if its
        // arguments don't fit, that is an error and no reason to look further out.
        for (; scope; scope = scope->outer) {
            for (const auto& owner : scope->owners) {
                classes += std::string(classes.empty() ? "" : ", ") + owner->Type().name;
                const Action* action = owner->Type().FindAction(name);
                if (!action) continue;
                const Field* field = control.Type().FindField(event);
                ScreenLink link{control, field, owner, action,
                                ReadArguments(*action, text.substr(name.size()))};
                // With nothing written in brackets, the operation has to live on what the control
                // itself passes along.
                if (link.arguments.empty() && !GivesEnough(*field->type, *action))
                    throw FormatException(std::string(name) +
                                          " takes other arguments than the control gives");
                _root->GetOrAdd<ScreenLinks>().links.push_back(std::move(link));
                return;
            }
        }
        throw FormatException("there is no operation " + std::string(name) + " in " +
                              (classes.empty() ? "a class" : classes));
    }

    static bool GivesEnough(const FieldType& event, const Action& action) {
        // The operation may take fewer values than the event gives, but from the front and of the
        // same types: an event that gives a bool and an int suits one that takes a bool, not one
        // that takes an int.
        return action.takes.size() <= event.gives.size() &&
               std::equal(action.takes.begin(), action.takes.end(), event.gives.begin());
    }

    static ValueList ReadArguments(const Action& action, std::string_view text) {
        ValueList arguments;
        if (text.empty() || text == "()") return arguments;
        // Cuts off both brackets before the closing one is checked. "(3" loses its 3 here, but the
        // test below refuses it in any case. A comma separates arguments and so can't be part of
        // one.
        auto parts = Split(text.substr(1, text.size() - 2), ',');
        if (!text.ends_with(')') || parts.size() != action.takes.size())
            throw FormatException(std::string(action.name) + " takes " + std::to_string(action.takes.size()) +
                                  " arguments");
        for (size_t i = 0; i < parts.size(); ++i) arguments.push_back(action.parse(i, parts[i]));
        return arguments;
    }

    // Binds the field that has the widget's name.
    void Bind(SceneObject& object, const std::string& name, const Outline& line, const Scope* scope) {
        std::string classes;
        // The nearest class with a fitting field wins; the names gathered on the way are for the
        // error message.
        for (; scope; scope = scope->outer) {
            for (const auto& owner : scope->owners) {
                classes += std::string(classes.empty() ? "" : ", ") + owner->Type().name;
                Place place = FindPlace(*owner, name);
                // One past the end asks for a new element, so widgets that share the name of a
                // list fill it in the order of the file.
                if (place && place.type->item)
                    place = {place.type->element, place.type->item(place.at, place.type->count(place.at))};
                if (!place || !place.type->refer) continue;
                std::string what = name + " of " + owner->Type().name;
                if (!place.type->unset(place.at)) Fail(line.line, what + " is bound to a widget already");
                if (!place.type->refer(place.at, object))
                    Fail(line.line,
                         what + " is a " + place.type->name() + ", which " + Describe(object) + " isn't");
                return;
            }
        }
        // A leading underscore says that the name is meant for a field, so inside a class it must
        // find one; this catches misspelt names.
        if (name.starts_with('_') && !classes.empty())
            Fail(line.line, "there is no field " + name + " in " + classes);
        // Any other name is the widget's own, unless it only looks bound.
        for (const auto& around : object.Parent()->Components())
            if (Place place = FindPlace(*around, name);
                place && (place.type->refer || (place.type->element && place.type->element->refer)))
                Fail(line.line, "only the parts of its kind are bound to " + name + " of " +
                                    around->Type().name + "; give the widget another name and say " + name +
                                    "=... there");
    }

    // item _stages id=12 place=_slotRoot
    void AddRecord(const Outline& line, Scope* scope) {
        for (; scope; scope = scope->outer) {
            for (const auto& owner : scope->owners) {
                Place list = FindPlace(*owner, line.Word(1));
                if (!list || !list.type->item || list.type->element->record.empty()) continue;
                // The index of the record to come: with an empty list, "_stages[0].", which is put
                // before each setting's name to give "_stages[0].id".
                std::string element = line.Word(1) + "[" + std::to_string(list.type->count(list.at)) + "].";
                // Called for its effect: following "[0]" adds the record, so an item without any
                // settings counts too. The substr takes away the name in front and the dot at the
                // end.
                Follow(list, element.substr(line.Word(1).size(), element.size() - line.Word(1).size() - 1));
                for (Setting setting : line.settings) {
                    setting.name = element + setting.name;
                    // Goes to the object that holds the class, where TryApply finds the list by
                    // its path. The scope is the one where the list was found, not the innermost.
                    Apply(owner->Holder(), setting, scope);
                }
                return;
            }
        }
        Fail(line.line, "no class here has a list of records \"" + line.Word(1) + "\"");
    }

    void Resolve(const Reference& reference) {
        const Setting& setting = reference.setting;
        Place place = FindPlace(*reference.component, reference.path);
        // Leaves the field as it is and tells CheckAllBound not to miss it.
        if (setting.value == "none") {
            if (reference.scope) reference.scope->leftOut.emplace(reference.path);
            return;
        }
        // Widgets of this screen come before templates of the same name.
        Ref<SceneObject> target = FindWidget(setting);
        if (!target && !Content::Locate(setting.value, typeid(ObjectTemplate)).empty()) {
            auto original = Content::Get<ObjectTemplate>(setting.value);
            // Stored with the screen, whose field is about to refer to the template's object.
            _root->GetOrAdd<ScreenLinks>().templates.push_back(original);
            target = original->Object();
        }
        std::string what = setting.name + " of " + reference.component->Type().name;
        if (!target)
            Fail(setting.line, what + ": there is no widget and no template \"" + setting.value + "\"");
        if (!place.type->refer(place.at, *target))
            Fail(setting.line, what + " is a " + place.type->name() + ", which " + setting.value + " isn't");
    }

    // By its name, or by a path from the top or from a named widget when several have that name.
    Ref<SceneObject> FindWidget(const Setting& setting) const {
        // For "part/icon" the first widget named "part" is the start. If nothing lies there, the
        // same text is tried as a path from the top.
        if (size_t slash = setting.value.find('/'); slash != setting.value.npos)
            if (Ref<SceneObject> start = _root->FindNamed(setting.value.substr(0, slash)))
                if (auto widget = start->FindPath(setting.value.substr(slash + 1))) return widget;
        // A name without a slash finds a direct child of the top here, which therefore wins over
        // deeper widgets of that name without counting as ambiguous.
        if (Ref<SceneObject> widget = _root->FindPath(setting.value)) return widget;
        Ref<SceneObject> found;
        // Walks the whole tree even after a match, so that a second widget of that name is
        // reported and not passed over.
        _root->Visit([&](SceneObject& object) {
            if (object.Name() != setting.value) return;
            if (found)
                Fail(setting.line, "several widgets are named " + setting.value + "; write its path: part/" +
                                       setting.value);
            found = object;
        });
        return found;
    }

    void CheckAllBound(const Scope& scope) const {
        if (!scope.mustBind) return;
        for (const auto& owner : scope.owners) {
            // Goes up through the base classes, whose fields must be bound as well.
            for (const ComponentType* type = &owner->Type(); type; type = type->base) {
                for (const Field& field : type->fields) {
                    if (scope.leftOut.contains(field.name)) continue;
                    void* at = field.at(owner.Get());
                    // A list of references counts as unbound when it is empty; other lists may be
                    // empty.
                    bool emptyList = field.type->item && field.type->element->refer && !field.type->count(at);
                    if (!emptyList && !(field.type->unset && field.type->unset(at))) continue;
                    // Even an optional field is reported if a widget has nearly its name, since
                    // that is more likely a slip than a field left empty on purpose.
                    std::string similar = SimilarName(owner->Holder(), field.name);
                    if (field.optional && similar.empty()) continue;
                    Fail(scope.line, "no widget is named " + std::string(field.name) + ", a " +
                                         field.type->name() + " of " + type->name +
                                         (similar.empty() ? "" : "; is " + similar + " meant?"));
                }
            }
        }
    }

    // The name of a widget that differs only in capitals and dashes, or none.
    static std::string SimilarName(SceneObject& top, const std::string& name) {
        // Capitals and underscores don't count, so "closeButton" resembles "_closeButton". An
        // exact match is passed over by the test below.
        auto letters = [](std::string_view text) { return ToLower(Replace(text, "_", "")); };
        std::string similar;
        top.Visit([&](SceneObject& object) {
            if (object.Name() != name && letters(object.Name()) == letters(name)) similar = object.Name();
        });
        return similar;
    }

    // "button _closeButton (UIImage, UIButton)"
    std::string Describe(SceneObject& object) const {
        std::string text = object.Name() + " (";
        for (const auto& component : object.Components())
            text +=
                std::string(component == object.Components().front() ? "" : ", ") + component->Type().name;
        return text + ")";
    }

    inline static std::vector<std::string> _open;  // screens that are being read, each for the one before
    const std::string& _file;
    std::string _key;
    std::shared_ptr<Styles> _styles;
    SceneObject* _root = nullptr;
    int _widgets = 0;
    // A deque and not a vector, because pointers to its elements are held while more are added.
    std::deque<Scope> _scopes;
    std::vector<Reference> _references;
};

const bool g_declared = RegisterAsset<ObjectTemplate>({"screen"}, [](const AssetLocation& at) {
    // The text is read when the location is handed in, and the screen is built when the returned
    // function is called. That function owns copies of both, so the views and references used by
    // the builder stay valid while it runs.
    return std::function([text = ReadText(at), at] { return BuildScreen(text, at.file, at.key); });
});

}  // namespace

std::shared_ptr<ObjectTemplate> BuildScreen(std::string_view text, const std::string& file,
                                            const std::string& key) {
    // The builder lives until the end of this statement, so its key leaves _open whether Build
    // returns or throws.
    return ScreenBuilder(file, key).Build(text);
}
