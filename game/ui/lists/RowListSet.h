#pragma once
#include <string>

#include "game/ui/lists/ListArea.h"

namespace game {

// A simple list that creates an object for each entry. The rows can have different heights.
class RowListSet : public ListArea {
public:
    static constexpr int ListItemCount = 25;  // number of rows per page

    // Replaces all rows with `count` new ones and scrolls to the top.
    //
    //   List->Show("UI/Match/Prefabs/ResultRow", lines.size(),
    //              [&](int index, ObjectPtr row) { row->Get<MatchResultItem>()->Initialize(lines[index]); });
    void Show(const std::string& rowPrefab, std::size_t count, const UpdateNode& setUp);

    BOOST_DESCRIBE_CLASS(RowListSet, (ListArea), (), (), ())
};

}  // namespace game
