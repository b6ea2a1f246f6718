#pragma once
#include <string>

#include "game/ui/lists/ListArea.h"

namespace game {

// A plain list with a row for each entry, however high the rows are.
class RowListSet : public ListArea {
public:
    static constexpr int ListItemCount = 25;  // of a page

    // So many new rows, from the top.
    //
    //   List->Show("UI/Match/Prefabs/ResultRow", lines.size(),
    //              [&](int index, ObjectPtr row) { row->Get<MatchResultItem>()->Initialize(lines[index]); });
    void Show(const std::string& rowPrefab, std::size_t count, const UpdateNode& setUp);

    BOOST_DESCRIBE_CLASS(RowListSet, (ListArea), (), (), ())
};

}  // namespace game
