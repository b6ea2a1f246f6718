#pragma once
#include <litehtml/litehtml.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string>
#include <string_view>

#include "engine/web/PageLengths.h"

namespace engine {

// One of the library's elements, with what it lacks.
template <class Element>
class PageElement : public Element {
public:
    using Element::Element;

    void add_style(const std::string& style, const std::string& address) override {
        Element::add_style(InLines(style), address);
    }
    void set_attr(const char* name, const char* value) override {
        const std::string_view named = name;
        std::string given = value;
        const bool isSize = named == "width" || named == "height";
        if (isSize && !given.empty() && given.back() >= '0' && given.back() <= '9') given += "px";
        if (isSize || named == "style") given = InLines(given);
        Element::set_attr(name, given.c_str());
    }

    // Numbers the lines of a list. The library has a kind of its own for them, which can't be had.
    bool appendChild(const litehtml::element::ptr& child) override {
        if (std::string_view(child->get_tagName()) == "li") {
            const char* given = child->get_attr("value", line ? nullptr : this->get_attr("start", "1"));
            line = given ? std::clamp(std::atoi(given), -9999, 9999) : *line + 1;
            child->set_attr("list_index", std::to_string(*line).c_str());
        }
        return Element::appendChild(child);
    }

private:
    std::optional<int> line;
};

}  // namespace engine
