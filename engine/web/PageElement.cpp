#include "engine/web/PageElement.h"

#include <litehtml/el_anchor.h>
#include <litehtml/el_base.h>
#include <litehtml/el_body.h>
#include <litehtml/el_break.h>
#include <litehtml/el_div.h>
#include <litehtml/el_font.h>
#include <litehtml/el_image.h>
#include <litehtml/el_link.h>
#include <litehtml/el_para.h>
#include <litehtml/el_script.h>
#include <litehtml/el_style.h>
#include <litehtml/el_table.h>
#include <litehtml/el_td.h>
#include <litehtml/el_title.h>
#include <litehtml/el_tr.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/web/CssLengths.h"

namespace engine {
namespace {

// Extends a litehtml element type with HTML features that the library lacks, and aborts pages that take too
// much time or memory (see PageLimits).
template <class Element>
class PageElement final : public Element {
public:
    PageElement(const litehtml::document::ptr& document, PageLimits& limits)
        : Element(document), limits(limits) {}

    // Overrides that read attributes and styles

    void set_attr(const char* name, const char* value) override {
        Element::set_attr(name, ConvertAttribute(name, value).c_str());
    }
    // Supports the attributes "bgcolor", "text" and "width" on elements where litehtml ignores them.
    void parse_attributes() override {
        struct StyleAttribute {
            const char *tag, *name, *cssProperty;
        };
        static constexpr StyleAttribute attributes[] = {
            {"body", "bgcolor", "background-color"}, {"body", "text", "color"}, {"hr", "width", "width"}};
        constexpr const char* noBaseAddress = nullptr;
        constexpr bool isImportant = false;
        if constexpr (std::is_base_of_v<litehtml::html_tag, Element>) {
            for (const StyleAttribute& attribute : attributes) {
                if (this->m_tag != attribute.tag) continue;
                const char* value = this->get_attr(attribute.name);
                if (!value) continue;
                this->m_style.add_property(attribute.cssProperty, value, noBaseAddress, isImportant, this);
            }
        }
        Element::parse_attributes();
    }
    using Element::select;
    int select(const litehtml::css_selector& selector, bool withPseudo) override {
        limits.CheckTime();
        return Element::select(selector, withPseudo);
    }
    void add_style(const std::string& style, const std::string& address) override {
        limits.CheckTime();
        Element::add_style(ConvertCssLengths(style, PageWidth()), address);
    }
    // Custom properties ("--name") can refer to each other endlessly, so reading them is subject to the time
    // limit for the layout. Other properties aren't, because they are also read after the layout.
    const char* get_style_property(const char* name, bool isInherited,
                                   const char* defaultValue) const override {
        if (std::string_view(name).starts_with("--")) limits.CheckTime();
        return Element::get_style_property(name, isInherited, defaultValue);
    }

    // Overrides that change the layout of the element

    // Numbers the items of a list, because litehtml's own class for numbered lists isn't public.
    bool appendChild(const litehtml::element::ptr& child) override {
        if (std::string_view(child->get_tagName()) == "li") {
            itemNumber = NumberOfNextItem(*child);
            child->set_attr("list_index", std::to_string(*itemNumber).c_str());
        }
        return Element::appendChild(child);
    }
    // If a style declares the root element to be part of a table, such as a row, it is displayed as a block.
    // litehtml would otherwise look for the table in the element's parent, which doesn't exist.
    litehtml::style_display get_display() const override {
        const litehtml::style_display display = Element::get_display();
        return display > litehtml::display_table && !this->have_parent() ? litehtml::display_block : display;
    }
    // Checks the size of all tables before Element::init allocates their cells. This includes tables that
    // litehtml has created around cells outside a table.
    void init() override {
        if (!this->have_parent()) limits.CheckTables(this->shared_from_this());
        Element::init();
    }
    int render(int x, int y, int width, bool isSecondPass) override {
        limits.CheckTime();
        return Element::render(x, y, width, isSecondPass);
    }
    // Collapses the top margins of a block and its first child before the block is positioned. litehtml would
    // do so too late.
    void calc_outlines(int width) override {
        limits.CheckTime();
        Element::calc_outlines(width);
        if (!this->collapse_top_margin()) return;

        const litehtml::element::ptr firstChild = FirstVisibleChild();
        if (!firstChild || firstChild->is_inline_box()) return;
        firstChild->calc_outlines(width);
        if (firstChild->collapse_top_margin())
            this->m_margins.top = std::max(this->m_margins.top, firstChild->margin_top());
    }

private:
    // Returns the value of an attribute in a form that litehtml supports.
    std::string ConvertAttribute(std::string_view name, const std::string& value) const {
        if (name == "style") return ConvertCssLengths(value, PageWidth());
        if (name == "width" || name == "height") {
            const bool endsWithDigit = !value.empty() && value.back() >= '0' && value.back() <= '9';
            return ConvertCssLengths(endsWithDigit ? value + "px" : value, PageWidth());
        }
        if (name == "colspan" || name == "rowspan") {
            // Invalid or huge values would make litehtml access memory outside the table.
            constexpr int maxSpan = 1'000'000;
            return std::to_string(std::clamp(std::atoi(value.c_str()), 1, maxSpan));
        }
        if (name == "size" && (value.starts_with('+') || value.starts_with('-'))) {
            // A size with a sign, as in <font size="+1">, is relative to the default size.
            constexpr int defaultSize = 3, minSize = 1, maxSize = 7;
            return std::to_string(std::clamp(defaultSize + std::atoi(value.c_str()), minSize, maxSize));
        }
        return value;
    }
    // Items are numbered consecutively. A list can specify its first number, and each item its own number.
    int NumberOfNextItem(const litehtml::element& item) const {
        const char* firstNumber = itemNumber ? nullptr : this->get_attr("start", "1");
        const char* specifiedNumber = item.get_attr("value", firstNumber);
        if (!specifiedNumber) return *itemNumber + 1;
        constexpr int limit = 9999;
        return std::clamp(std::atoi(specifiedNumber), -limit, limit);
    }
    int PageWidth() const {
        litehtml::position page;
        this->get_document()->container()->get_client_rect(page);
        return page.width;
    }
    litehtml::element::ptr FirstVisibleChild() const {
        for (int i = 0; i < static_cast<int>(this->get_children_count()); ++i) {
            litehtml::element::ptr child = this->get_child(i);
            const litehtml::style_display display = child->get_display();
            const bool isEmpty = display == litehtml::display_inline && child->get_children_count() == 0;
            if (display != litehtml::display_none && !isEmpty && !child->is_white_space()) return child;
        }
        return nullptr;
    }

    PageLimits& limits;
    std::optional<int> itemNumber;  // of the last item, if this is a list
};

template <class Element>
litehtml::element::ptr Make(const litehtml::document::ptr& document, PageLimits& limits) {
    return std::make_shared<PageElement<Element>>(document, limits);
}

}  // namespace

// Creates the element type that litehtml itself would use for the tag, extended with PageElement.
litehtml::element::ptr MakePageElement(std::string_view tag, const litehtml::document::ptr& document,
                                       PageLimits& limits) {
    static constexpr std::pair<std::string_view, decltype(&Make<litehtml::html_tag>)> makers[] = {
        {"a", Make<litehtml::el_anchor>},    {"base", Make<litehtml::el_base>},
        {"body", Make<litehtml::el_body>},   {"br", Make<litehtml::el_break>},
        {"div", Make<litehtml::el_div>},     {"font", Make<litehtml::el_font>},
        {"img", Make<litehtml::el_image>},   {"link", Make<litehtml::el_link>},
        {"p", Make<litehtml::el_para>},      {"script", Make<litehtml::el_script>},
        {"style", Make<litehtml::el_style>}, {"table", Make<litehtml::el_table>},
        {"td", Make<litehtml::el_td>},       {"th", Make<litehtml::el_td>},
        {"title", Make<litehtml::el_title>}, {"tr", Make<litehtml::el_tr>},
    };
    for (const auto& [knownTag, make] : makers)
        if (knownTag == tag) return make(document, limits);
    return Make<litehtml::html_tag>(document, limits);
}

}  // namespace engine
