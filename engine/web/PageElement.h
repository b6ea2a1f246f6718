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
        Element::add_style(InLines(style, PageWidth()), address);
    }
    void set_attr(const char* name, const char* value) override {
        const std::string_view named = name;
        std::string given = value;
        const bool isSize = named == "width" || named == "height";
        if (isSize && !given.empty() && given.back() >= '0' && given.back() <= '9') given += "px";
        if (isSize || named == "style") given = InLines(given, PageWidth());
        // Other numbers would lead out of the table's memory.
        if (named == "colspan" || named == "rowspan")
            given = std::to_string(std::clamp(std::atoi(given.c_str()), 1, 1000));
        Element::set_attr(name, given.c_str());
    }

    // The whole page is no part of a table: the library would look for the rest of it further outside.
    litehtml::style_display get_display() const override {
        const litehtml::style_display display = Element::get_display();
        return display > litehtml::display_table && !this->have_parent() ? litehtml::display_block : display;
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

    // Where a block begins with another one, they have one margin, the larger: the library sees that only
    // after it has given the outer one its place.
    void calc_outlines(int width) override {
        Element::calc_outlines(width);
        if (!this->collapse_top_margin()) return;
        const litehtml::element::ptr first = FirstInside();
        if (!first || first->is_inline_box()) return;
        first->calc_outlines(width);
        if (first->collapse_top_margin())
            this->m_margins.top = std::max(this->m_margins.top, first->margin_top());
    }

private:
    int PageWidth() const {
        litehtml::position page;
        this->get_document()->container()->get_client_rect(page);
        return page.width;
    }
    litehtml::element::ptr FirstInside() const {
        for (int i = 0; i < static_cast<int>(this->get_children_count()); ++i) {
            litehtml::element::ptr child = this->get_child(i);
            const litehtml::style_display display = child->get_display();
            const bool isEmpty = display == litehtml::display_inline && child->get_children_count() == 0;
            if (display != litehtml::display_none && !isEmpty && !child->is_white_space()) return child;
        }
        return nullptr;
    }

    std::optional<int> line;
};

}  // namespace engine
