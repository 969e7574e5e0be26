// The look of all screens, from one file, "styles.ui":
//
//     values gold=#F6C453 gap=16                           # elsewhere: color=$gold
//     kind  button UIImage UIButton value=caption.text     # what a "button" is made of ...
//         sprite=Frame_Button
//         text caption color=$gold                         # ... and what lies inside it
//     style primary sprite=Frame_Gold caption.size=40      # elsewhere: style=primary
//
// In a kind, value= names the setting that the widget's own name stands for inside a larger widget
// (caption=1049), and inside= the part that takes what a screen puts into the widget.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/scene/Fields.h"
#include "engine/ui/Outline.h"

class Styles {
public:
    struct Kind {
        std::vector<const ComponentType*> components;
        std::string value, inside;
        Outline outline;
    };

    Styles(std::string_view text, const std::string& file);
    const Kind* FindKind(const std::string& name) const;
    const std::vector<Outline::Setting>* FindStyle(const std::string& name) const;
    const std::vector<std::pair<std::string, Kind>>& Kinds() const { return _kinds; }
    // Puts the values in place of $names.
    void FillIn(Outline& outline, const std::string& file) const;

private:
    std::vector<std::pair<std::string, Kind>> _kinds;
    std::unordered_map<std::string, size_t> _kindIndex;
    std::unordered_map<std::string, std::vector<Outline::Setting>> _styles;
    std::unordered_map<std::string, std::string> _values;
};
