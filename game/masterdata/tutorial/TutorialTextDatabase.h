#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TutorialTextMaster.h"

namespace game {

// The pages of the tutorials.
class TutorialTextDatabase : public Database<TutorialTextMaster> {
public:
    static std::vector<TutorialTextMaster> OfGroup(int groupID) {
        auto texts = GetAll();
        std::erase_if(texts, [=](const auto& text) { return text.GroupId != groupID; });
        return texts;
    }
};

}  // namespace game
