#include "engine/web/PageLimits.h"

#include <gumbo.h>

#include <algorithm>
#include <memory_resource>
#include <stdexcept>
#include <vector>

namespace engine {
namespace {

constexpr int maxTags = 10000, maxColumns = 10000, maxDepth = 200;

// The parser repeats what was left open in every paragraph, and compares each attribute of an element with
// all before it: both end here. Its memory goes as a whole.
class ParserMemory {
public:
    void* Take(std::size_t size) {
        constexpr std::size_t most = 64 << 20;
        constexpr int mostBetweenNodes = 20000;  // of an element with some thousand attributes
        taken += size;
        between = size == sizeof(GumboNode) ? 0 : between + 1;
        if (taken > most || between > mostBetweenNodes) throw std::length_error("the page has no end");
        return memory.allocate(size);
    }

private:
    std::pmr::monotonic_buffer_resource memory;
    std::size_t taken = 0;
    int between = 0;
};

bool IsWithoutEnd(const GumboOutput& page) {
    int columns = 0;
    std::vector<std::pair<const GumboNode*, int>> left{{page.root, 1}};
    while (!left.empty()) {
        auto [node, depth] = left.back();
        left.pop_back();
        if (depth > maxDepth) return true;
        if (node->type == GUMBO_NODE_TEXT && node->parent->v.element.tag == GUMBO_TAG_STYLE &&
            PageLimits::IsEndlessStyle(node->v.text.text))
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

// Layout goes down into the elements of a page call by call, and so would the parser's own way to free them.
bool PageLimits::IsEndless(const std::string& text) {
    if (std::ranges::count(text, '<') > maxTags) return true;
    ParserMemory memory;
    GumboOptions options = kGumboDefaultOptions;
    options.userdata = &memory;
    options.allocator = [](void* from, std::size_t size) {
        return static_cast<ParserMemory*>(from)->Take(size);
    };
    options.deallocator = [](void*, void*) {};
    options.max_errors = 0;
    try {
        return IsWithoutEnd(*gumbo_parse_with_options(&options, text.data(), text.size()));
    } catch (const std::length_error&) {
        return true;
    }
}

}  // namespace engine
