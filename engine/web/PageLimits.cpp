#include "engine/web/PageLimits.h"

#include <gumbo.h>
#include <litehtml/iterators.h>
#include <time.h>

#include <algorithm>
#include <cstdlib>
#include <memory_resource>
#include <stdexcept>
#include <vector>

namespace engine {
namespace {

[[noreturn]] void End() { throw std::length_error("the page has no end"); }

double WorkOfThread() {
    timespec work{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &work);
    return static_cast<double>(work.tv_sec) + static_cast<double>(work.tv_nsec) * 1e-9;
}

// The parser repeats what was left open in every paragraph, and compares each attribute of an element with
// all before it: both end here. Its memory goes as a whole.
class ParserMemory {
public:
    void* Take(std::size_t size) {
        constexpr std::size_t most = 32 << 20;  // each element takes some ten times as much later
        taken += size;
        if (taken > most) End();
        limits.CheckTime();
        return memory.allocate(size);
    }

private:
    std::pmr::monotonic_buffer_resource memory;
    std::size_t taken = 0;
    PageLimits limits{0.5};  // the library parses the page once more, and can't be stopped then
};

bool IsTooDeep(const GumboOutput& page) {
    constexpr int maxDepth = 200;
    std::vector<std::pair<const GumboNode*, int>> left{{page.root, 1}};
    while (!left.empty()) {
        auto [node, depth] = left.back();
        left.pop_back();
        if (depth > maxDepth) return true;
        if (node->type == GUMBO_NODE_TEXT && node->parent->v.element.tag == GUMBO_TAG_STYLE &&
            PageLimits::IsEndlessStyle(node->v.text.text))
            return true;
        if (node->type != GUMBO_NODE_ELEMENT && node->type != GUMBO_NODE_TEMPLATE) continue;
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
    ParserMemory memory;
    GumboOptions options = kGumboDefaultOptions;
    options.userdata = &memory;
    options.allocator = [](void* from, std::size_t size) {
        return static_cast<ParserMemory*>(from)->Take(size);
    };
    options.deallocator = [](void*, void*) {};
    options.max_errors = 0;
    try {
        return IsTooDeep(*gumbo_parse_with_options(&options, text.data(), text.size()));
    } catch (const std::length_error&) {
        return true;
    }
}

PageLimits::PageLimits(double seconds) : end(WorkOfThread() + seconds) {}

// To ask for the thread's work takes longer than most steps; but some take half a second.
void PageLimits::CheckTime() {
    const auto now = std::chrono::steady_clock::now();
    if (now < nextLook) return;
    nextLook = now + std::chrono::milliseconds(20);
    if (WorkOfThread() > end) End();
}

void PageLimits::CheckTables(const litehtml::element::ptr& page) {
    const litehtml::style_display display = page->get_display();
    if (display == litehtml::display_table || display == litehtml::display_inline_table) CheckTable(page);
    for (std::size_t i = 0; i < page->get_children_count(); ++i)
        CheckTables(page->get_child(static_cast<int>(i)));
}

// The library makes a place for every column in every row, at once.
void PageLimits::CheckTable(const litehtml::element::ptr& table) {
    constexpr std::size_t maxPlaces = 500'000;  // of all tables together
    litehtml::go_inside_table inside;
    litehtml::table_rows_selector isRow;
    litehtml::table_cells_selector isCell;
    std::vector<std::size_t> free;  // by column: the first row that no cell from above reaches into
    std::size_t row = 0;
    litehtml::elements_iterator rows(table, &inside, &isRow);
    while (auto line = rows.next(false)) {
        std::size_t column = 0;
        litehtml::elements_iterator cells(line, &inside, &isCell);
        while (auto cell = cells.next(false)) {
            while (column < free.size() && free[column] > row) ++column;
            const std::size_t next = column + std::atoi(cell->get_attr("colspan", "1"));
            if (places + next * (row + 1) > maxPlaces) End();
            free.resize(std::max(free.size(), next));
            free[column] = row + std::atoi(cell->get_attr("rowspan", "1"));
            column = next;
        }
        if (places + free.size() * ++row > maxPlaces) End();
    }
    places += free.size() * row;
}

}  // namespace engine
