#include "engine/web/PageLimits.h"

#include <gumbo.h>

#include <algorithm>
#include <memory_resource>
#include <vector>

namespace engine {
namespace {

constexpr int maxTags = 10000, maxColumns = 10000, maxDepth = 200, maxTables = 10;

}  // namespace

// The parser of styles goes down into blocks and selectors call by call, each with a copy of the rest.
bool PageLimits::IsEndlessStyle(std::string_view style) {
    constexpr std::size_t longestSelector = 5000;
    constexpr int maxBlocks = 10;
    if (style.size() > MaxStyleSize) return true;
    int blocks = 0;
    for (std::size_t begin = 0, at; (at = style.find_first_of("{};", begin)) != style.npos; begin = at + 1) {
        if (style[at] == '{' && (at - begin > longestSelector || ++blocks > maxBlocks)) return true;
        if (style[at] == '}' && blocks > 0) --blocks;
    }
    return false;
}

// Layout goes down into the elements of a page call by call. So would the parser's own way to free them: here
// they lie in memory that goes as a whole.
bool PageLimits::IsEndless(const std::string& text) {
    if (std::ranges::count(text, '<') > maxTags) return true;
    std::pmr::monotonic_buffer_resource memory;
    GumboOptions options = kGumboDefaultOptions;
    options.userdata = &memory;
    options.allocator = [](void* from, std::size_t size) {
        return static_cast<std::pmr::memory_resource*>(from)->allocate(size);
    };
    options.deallocator = [](void*, void*) {};
    options.max_errors = 0;
    const GumboOutput* page = gumbo_parse_with_options(&options, text.data(), text.size());
    int columns = 0;
    std::vector<std::pair<const GumboNode*, int>> left{{page->root, 1}};
    while (!left.empty()) {
        auto [node, depth] = left.back();
        left.pop_back();
        if (depth > maxDepth) return true;
        if (node->type == GUMBO_NODE_TEXT && node->parent->v.element.tag == GUMBO_TAG_STYLE &&
            IsEndlessStyle(node->v.text.text))
            return true;
        if (node->type != GUMBO_NODE_ELEMENT && node->type != GUMBO_NODE_TEMPLATE) continue;
        if (const auto* span = gumbo_get_attribute(&node->v.element.attributes, "colspan")) {
            columns += std::clamp(std::atoi(span->value), 0, maxColumns);
            if (columns >= maxColumns) return true;
        }
        const GumboVector& inside = node->v.element.children;
        for (unsigned i = 0; i < inside.length; ++i)
            left.emplace_back(static_cast<const GumboNode*>(inside.data[i]), depth + 1);
    }
    return false;
}

// Layout goes several times through all that a table holds. A style makes a table of any element.
bool PageLimits::HasTooManyTables(litehtml::element& root) {
    std::vector<std::pair<litehtml::element*, int>> left{{&root, 0}};
    while (!left.empty()) {
        auto [element, tables] = left.back();
        left.pop_back();
        const auto display = element->get_display();
        if (display == litehtml::display_table || display == litehtml::display_inline_table) ++tables;
        if (tables > maxTables) return true;
        for (int i = 0; i < static_cast<int>(element->get_children_count()); ++i)
            left.emplace_back(element->get_child(i).get(), tables);
    }
    return false;
}

}  // namespace engine
