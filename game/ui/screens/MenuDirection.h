#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <map>
#include <vector>

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "game/core/SoundResourceID.h"

namespace game {

// How screens bring their parts in and out: the whole fades, blocks slide in from above and from the sides,
// rows appear one after the other, rows that leave make room for the others. All are routines for the screen
// to start. They move evenly; those that take checkStart begin once it lets them, and call finished at their
// end. What fades has a CanvasGroup of its own.
//
// A row list is a scroll view whose content has one slot a row, from top to bottom; what is seen of the row
// is the slot's first child. Rows are told apart by ids, given in the order of the slots.
struct MenuDirection {
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Blocks = std::vector<ObjectPtr>;
    using ScrollPtr = engine::Ptr<engine::ScrollView>;
    using Check = std::function<bool()>;
    using Positions = std::map<int, glm::vec2>;  // by id

    static constexpr int StableFrame = 3;  // in which a screen settles unseen
    static constexpr float ScreenEnterFadeTime = 0.25f;
    static constexpr float BlockEnterTime = 0.15f;
    static constexpr float ListEnterItemEtenrTime = 0.15f;
    static constexpr float ListEnterItemEtenrGap = ListEnterItemEtenrTime * 0.5f;
    static constexpr float ListItemExitItemDeleteTime = 0.15f;
    static constexpr float ListItemExitItemWaitTime = 0.15f;
    static constexpr float ListItemExitItemMoveTime = 0.1f;
    static constexpr float ListItemExitItemMoveMax = 2.5f;  // rows; longer ways take more time
    static constexpr float ListItemEnterItemMoveTime = ListItemExitItemMoveTime;
    static constexpr float ListItemEnterItemMoveMax = ListItemExitItemMoveMax;
    static constexpr int PageCapacity = 25;  // rows that come or go below stand from this slot on

    static engine::Routine EnterScreenByFade(engine::Ptr<engine::CanvasGroup> canvasGroup, bool enter,
                                             engine::Action<> finished = nullptr);

    // First the uppers come down, then both sides slide in, then the centers appear, then the list.
    static engine::Routine EnterScreenByMoving(engine::Ptr<engine::Component> host, Blocks uppers,
                                               Blocks lefts, Blocks rights, Blocks centers, ScrollPtr list,
                                               bool isEnter);
    static engine::Routine EnterBlockByMoving(ObjectPtr block, glm::vec2 direction, bool isEnter,
                                              Check checkStart, engine::Action<> finished);

    static engine::Routine EnterRowList(ScrollPtr scrollRect, bool enter, Check checkStart = nullptr,
                                        engine::Action<> finished = nullptr);
    // The deleted rows shrink away and the others take their new places. The list then looks as before: fill
    // it anew.
    static engine::Routine ExitRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs,
                                           std::vector<int> newIDs, std::vector<int> deleteIDs);
    // Once it is filled: new rows move in, the first addFront ones from above, the others from below.
    static engine::Routine EnterRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs,
                                            std::vector<int> newIDs, int addFront);
    static engine::Routine MoveRowListItem(ScrollPtr scrollRect, std::vector<int> listIDs,
                                           std::vector<int> moveIDs, Positions startPoss, Positions endPoss,
                                           float moveTime, float maxTimes);
    static void SetListItemPosition(const ScrollPtr& scrollRect, const std::vector<int>& listIDs,
                                    const std::vector<int>& setIDs, const Positions& poss);

    // While touches are locked: cells appear one after the other, a grid goes as a whole.
    static engine::Routine GridEnterByFade(ObjectPtr gridObject, SoundResourceID soundID);
    static engine::Routine GridExitByFade(ScrollPtr scrollRect);
};

}  // namespace game
