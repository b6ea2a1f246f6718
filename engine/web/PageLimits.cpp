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

[[noreturn]] void Abort() { throw std::length_error("the page exceeds its limits"); }

double ThreadCpuSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Memory for the HTML parser. Aborts the parser if a malformed page needs too much memory or time. The memory
// is released as a whole, because the parser's recursive clean-up could overflow the stack.
class ParserMemory {
public:
    void* Allocate(std::size_t size) {
        // The limit is low, because litehtml later needs about ten times as much memory as the HTML parser.
        constexpr std::size_t maxBytes = 32 << 20;
        allocated += size;
        if (allocated > maxBytes) Abort();
        limits.CheckTime();
        return memory.allocate(size);
    }

private:
    std::pmr::monotonic_buffer_resource memory;
    std::size_t allocated = 0;
    // The time limit is only half a second, because litehtml later parses the page a second time, without
    // this limit.
    PageLimits limits{0.5};
};

bool IsStyleText(const GumboNode& node) {
    return node.type == GUMBO_NODE_TEXT && node.parent->v.element.tag == GUMBO_TAG_STYLE;
}

// Returns true if the elements of a page are nested too deeply, or if one of its style sheets is too complex.
bool HasTooComplexNode(const GumboOutput& page) {
    constexpr int maxDepth = 200;
    std::vector<std::pair<const GumboNode*, int>> remaining{{page.root, 1}};  // nodes and their depths
    while (!remaining.empty()) {
        const auto [node, depth] = remaining.back();
        remaining.pop_back();
        if (depth > maxDepth) return true;
        if (IsStyleText(*node) && PageLimits::IsStyleTooComplex(node->v.text.text)) return true;

        const bool hasChildren = node->type == GUMBO_NODE_ELEMENT || node->type == GUMBO_NODE_TEMPLATE;
        if (!hasChildren) continue;
        const GumboVector& children = node->v.element.children;
        for (unsigned i = 0; i < children.length; ++i)
            remaining.emplace_back(static_cast<const GumboNode*>(children.data[i]), depth + 1);
    }
    return false;
}

}  // namespace

// Rejects style sheets with deeply nested blocks or very long selectors, for which litehtml's CSS parser
// would need too much time and memory.
bool PageLimits::IsStyleTooComplex(std::string_view style) {
    constexpr std::size_t maxSelectorLength = 5000;
    constexpr int maxOpenBlocks = 10;
    if (style.size() > MaxStyleSize) return true;

    constexpr std::string_view delimiters = "{};";
    int openBlocks = 0;
    std::size_t start = 0;
    std::size_t end = style.find_first_of(delimiters);
    while (end != style.npos) {
        if (style[end] == '{') {
            const std::size_t selectorLength = end - start;
            ++openBlocks;
            if (selectorLength > maxSelectorLength || openBlocks > maxOpenBlocks) return true;
        }
        if (style[end] == '}' && openBlocks > 0) --openBlocks;
        start = end + 1;
        end = style.find_first_of(delimiters, start);
    }
    return false;
}

// Rejects deeply nested elements, because litehtml lays them out recursively and could overflow the stack.
bool PageLimits::IsTooComplex(const std::string& html) {
    ParserMemory memory;
    GumboOptions options = kGumboDefaultOptions;
    options.userdata = &memory;
    options.allocator = [](void* parserMemory, std::size_t size) {
        return static_cast<ParserMemory*>(parserMemory)->Allocate(size);
    };
    options.deallocator = [](void*, void*) {};
    options.max_errors = 0;

    try {
        return HasTooComplexNode(*gumbo_parse_with_options(&options, html.data(), html.size()));
    } catch (const std::length_error&) {
        return true;
    }
}

PageLimits::PageLimits(double seconds) : deadline(ThreadCpuSeconds() + seconds) {}

// Reads the thread's CPU time only every 20 milliseconds, because reading it takes longer than most layout
// steps.
void PageLimits::CheckTime() {
    const auto now = std::chrono::steady_clock::now();
    if (now < nextCheck) return;
    nextCheck = now + std::chrono::milliseconds(20);
    if (ThreadCpuSeconds() > deadline) Abort();
}

void PageLimits::CheckTables(const litehtml::element::ptr& page) {
    const litehtml::style_display display = page->get_display();
    if (display == litehtml::display_table || display == litehtml::display_inline_table) CheckTable(page);
    for (std::size_t i = 0; i < page->get_children_count(); ++i)
        CheckTables(page->get_child(static_cast<int>(i)));
}

// Aborts the page if its tables have too many cells. litehtml allocates a cell for every column of every row,
// even if the HTML source contains only a few cells.
void PageLimits::CheckTable(const litehtml::element::ptr& table) {
    constexpr std::size_t maxCells = 500'000;  // total for all tables of the page
    constexpr bool includesParents = false;
    litehtml::go_inside_table isInsideTable;
    litehtml::table_rows_selector isRow;
    litehtml::table_cells_selector isCell;

    // For each column, the first row that isn't covered by a cell yet. A cell can span several rows.
    std::vector<std::size_t> firstFreeRows;
    std::size_t row = 0;
    litehtml::elements_iterator rows(table, &isInsideTable, &isRow);
    while (auto rowElement = rows.next(includesParents)) {
        std::size_t column = 0;
        litehtml::elements_iterator cells(rowElement, &isInsideTable, &isCell);
        while (auto cell = cells.next(includesParents)) {
            while (column < firstFreeRows.size() && firstFreeRows[column] > row) ++column;
            const std::size_t endColumn = column + std::atoi(cell->get_attr("colspan", "1"));
            if (cellCount + endColumn * (row + 1) > maxCells) Abort();

            firstFreeRows.resize(std::max(firstFreeRows.size(), endColumn));
            firstFreeRows[column] = row + std::atoi(cell->get_attr("rowspan", "1"));
            column = endColumn;
        }
        ++row;
        if (cellCount + firstFreeRows.size() * row > maxCells) Abort();
    }
    cellCount += firstFreeRows.size() * row;
}

}  // namespace engine
