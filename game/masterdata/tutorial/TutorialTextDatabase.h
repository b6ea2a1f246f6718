#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialTextMaster.h"

namespace game {

// The text pages of the tutorials.
class TutorialTextDatabase : public Database<TutorialTextMaster> {
public:
    // Returns the pages of the tutorial whose TutorialMaster::TextGroupId is `groupID`.
    static std::vector<TutorialTextMaster> GetGroup(int groupID) {
        auto texts = GetAll();
        std::erase_if(texts, [=](const auto& text) { return text.GroupId != groupID; });
        return texts;
    }
};

}  // namespace game
