// The look of all screens, from one file, "styles.ui":
//
//     values gold=#F6C453 gap=16               # elsewhere: color=$gold
//     names click=onClick                      # short for the settings of all widgets
//     kind text UIText main=text               # what a "text" is made of, with its usual settings
//     kind button UIImage UIButton radius=20
//         text caption color=$gold             # lies inside every button
//     style primary color=#FF8800 caption.size=40   # elsewhere: style=primary
//
// In a kind, main= is the setting that the name of such a part stands for: caption=1049 sets the caption's
// text. inside= names the part that takes what a screen puts into the widget.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/content/Outline.h"
#include "engine/scene/Fields.h"

class Styles {
public:
    struct Kind {
        std::vector<const ComponentType*> components;
        std::string missing;  // a class that isn't part of this program: it can't use the kind
        std::string inside;
        Outline outline;
    };

    Styles(std::string_view text, const std::string& file);
    const Kind* FindKind(const std::string& name) const;
    const std::vector<Outline::Setting>* FindStyle(const std::string& name) const;
    const std::vector<std::pair<std::string, Kind>>& Kinds() const { return _kinds; }
    // The main setting of widgets with that component.
    const std::string* FindMain(const ComponentType& type) const;
    // What a short name stands for; the name itself if for nothing.
    const std::string& FullName(const std::string& name) const;
    // Puts the values in place of $names.
    void FillIn(Outline& outline, const std::string& file) const;

private:
    std::vector<std::pair<std::string, Kind>> _kinds;
    std::unordered_map<std::string, size_t> _kindIndex;
    std::unordered_map<std::string, std::vector<Outline::Setting>> _styles;
    std::unordered_map<const ComponentType*, std::string> _main;
    std::unordered_map<std::string, std::string> _values, _names;
};
