/*
 * Limits the work that litehtml may spend on one page. Make creates an element whose overridden
 * methods report their cost to a shared PageEffort before they pass the call on to litehtml. Add
 * sums these costs and throws std::length_error once the sum or the elapsed time is too high. The
 * exception passes through litehtml in the middle of its work, so the document is left half
 * finished.
 */
#include "engine/web/PageEffort.h"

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
#include <stdexcept>
#include <utility>

#include "engine/web/PageElement.h"

namespace engine {
namespace {

constexpr std::size_t most = 10'000'000, ofLayout = 3;  // to ask whether a style fits is one

template <class Element>
class Counted final : public PageElement<Element> {
public:
    Counted(const litehtml::document::ptr& document, PageEffort& effort)
        : PageElement<Element>(document), effort(effort) {}

    using Element::select;
    int select(const litehtml::css_selector& selector, bool withPseudo) override {
        effort.Add(1);
        return Element::select(selector, withPseudo);
    }
    // The cost grows with the length of the style text: 300 characters add 150 steps, a single one
    // adds none.
    void add_style(const std::string& style, const std::string& address) override {
        effort.Add(style.size() / 2);
        PageElement<Element>::add_style(style, address);
    }
    void calc_outlines(int width) override {
        effort.Add(1 + this->get_children_count());
        PageElement<Element>::calc_outlines(width);
    }
    // An element with 4 children adds 3 * (1 + 4) = 15 steps, and adds them again whenever it is
    // laid out again.
    int render(int x, int y, int width, bool isAgain) override {
        effort.Add(ofLayout * (1 + this->get_children_count()));
        return Element::render(x, y, width, isAgain);
    }

private:
    // Not owned, so the PageEffort must outlive the elements it has made.
    PageEffort& effort;
};

template <class Element>
litehtml::element::ptr MakeCounted(const litehtml::document::ptr& document, PageEffort& effort) {
    return std::make_shared<Counted<Element>>(document, effort);
}

}  // namespace

// The kinds are those of the library, which would make them itself.
litehtml::element::ptr PageEffort::Make(std::string_view tag, const litehtml::document::ptr& document) {
    static constexpr std::pair<std::string_view, decltype(&MakeCounted<litehtml::html_tag>)> kinds[] = {
        {"a", MakeCounted<litehtml::el_anchor>},    {"base", MakeCounted<litehtml::el_base>},
        {"body", MakeCounted<litehtml::el_body>},   {"br", MakeCounted<litehtml::el_break>},
        {"div", MakeCounted<litehtml::el_div>},     {"font", MakeCounted<litehtml::el_font>},
        {"img", MakeCounted<litehtml::el_image>},   {"link", MakeCounted<litehtml::el_link>},
        {"p", MakeCounted<litehtml::el_para>},      {"script", MakeCounted<litehtml::el_script>},
        {"style", MakeCounted<litehtml::el_style>}, {"table", MakeCounted<litehtml::el_table>},
        {"td", MakeCounted<litehtml::el_td>},       {"th", MakeCounted<litehtml::el_td>},
        {"title", MakeCounted<litehtml::el_title>}, {"tr", MakeCounted<litehtml::el_tr>},
    };
    // The comparison is exact, so "td" finds its kind, but "TD" would become a plain html_tag.
    auto kind = std::ranges::find(kinds, tag, [](const auto& each) { return each.first; });
    // Unknown tags get a counted element too, because for null the library would make one that
    // isn't counted.
    return (kind == std::end(kinds) ? MakeCounted<litehtml::html_tag> : kind->second)(document, *this);
}

// With some styles a step takes a hundred times as long.
void PageEffort::Add(std::size_t steps) {
    // A sum of exactly 10,000,000 still passes. The time is compared only here, so a slow page
    // stops at its next counted step.
    done += steps;
    if (done > most || std::chrono::steady_clock::now() - begin > std::chrono::seconds(3))
        throw std::length_error("the page has no end");
}

}  // namespace engine
