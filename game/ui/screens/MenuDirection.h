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

// Transitions of screens and lists. Screens fade, and their parts ("blocks") slide in from the top and the
// sides. List rows fade in one after another, shrink when they are deleted, or move to new positions. Objects
// that fade need a CanvasGroup.
//
// The transitions are routines, which the screen must start or await. Those with a parameter `enter` or
// `isEnter` work in both directions: if it is false, they hide the screen, block or list. If a transition has
// the parameter checkStart, it waits until this function returns true.
//
// A row list is a scroll view with one slot per row. The first child of a slot is the visible row, which can
// move relative to the slot. Rows are identified by IDs, which are passed in the order of the slots.
struct MenuDirection {
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using Blocks = std::vector<ObjectPtr>;
    using ScrollPtr = engine::Ptr<engine::ScrollView>;
    using Check = std::function<bool()>;
    using Positions = std::map<int, glm::vec2>;  // positions of rows, by row ID

    static constexpr int StableFrame = 3;  // number of frames until a new layout has settled
    static constexpr float ScreenEnterFadeTime = 0.25f;
    static constexpr float BlockEnterTime = 0.15f;
    static constexpr float ListEnterItemEtenrTime = 0.15f;
    static constexpr float ListEnterItemEtenrGap = ListEnterItemEtenrTime * 0.5f;
    static constexpr float ListItemExitItemDeleteTime = 0.15f;
    static constexpr float ListItemExitItemWaitTime = 0.15f;
    static constexpr float ListItemExitItemMoveTime = 0.1f;
    // Distance that a row can move in ListItemExitItemMoveTime, in rows. Longer movements take more time.
    static constexpr float ListItemExitItemMoveMax = 2.5f;
    static constexpr float ListItemEnterItemMoveTime = ListItemExitItemMoveTime;
    static constexpr float ListItemEnterItemMoveMax = ListItemExitItemMoveMax;
    // Number of rows per page of a list.
    static constexpr int PageCapacity = 25;

    static engine::Routine EnterScreenByFade(engine::Ptr<engine::CanvasGroup> canvasGroup, bool enter,
                                             engine::Action<> finished = nullptr);

    // Fades from one part of a screen to another. Blocks touches until the animation ends, to keep the player
    // from switching back too early.
    static engine::Routine SwitchByFade(engine::Ptr<engine::CanvasGroup> previous,
                                        engine::Ptr<engine::CanvasGroup> next);

    // Shows or hides the parts of a screen one after another: first uppers, then lefts and rights together,
    // then centers, and finally the list.
    struct ScreenParts {
        Blocks uppers, lefts, rights, centers;
        ScrollPtr list;
    };
    static engine::Routine EnterScreenByMoving(engine::Ptr<engine::Component> host, ScreenParts parts,
                                               bool isEnter = true);
    static engine::Routine EnterBlockByMoving(ObjectPtr block, glm::vec2 direction, bool isEnter,
                                              Check checkStart, engine::Action<> finished);

    static engine::Routine EnterRowList(ScrollPtr scrollRect, bool enter, Check checkStart = nullptr,
                                        engine::Action<> finished = nullptr);
    // Animates the deletion of rows: the deleted rows shrink, and the others move to their new positions.
    // Afterwards, all rows return to their original state, so the caller must immediately refill the list.
    static engine::Routine ExitRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs,
                                           std::vector<int> newIDs, std::vector<int> deleteIDs);
    // Slides the new rows of a refilled list into view. New rows among the first `addFront` rows of the list
    // come from above, all other new rows from below.
    static engine::Routine EnterRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs,
                                            std::vector<int> newIDs, int addFront);
    static engine::Routine MoveRowListItem(ScrollPtr scrollRect, std::vector<int> listIDs,
                                           std::vector<int> moveIDs, Positions startPoss, Positions endPoss,
                                           float moveTime, float maxTimes);
    static void SetListItemPosition(const ScrollPtr& scrollRect, const std::vector<int>& listIDs,
                                    const std::vector<int>& setIDs, const Positions& poss);

    // GridEnterByFade fades in the cells of a grid one after another. GridExitByFade fades out the whole
    // grid. Both block touches during the fade.
    static engine::Routine GridEnterByFade(ObjectPtr gridObject, SoundResourceID soundID);
    static engine::Routine GridExitByFade(ScrollPtr scrollRect);
};

}  // namespace game
