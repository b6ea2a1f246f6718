#include "game/ui/screens/MenuDirection.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <memory>

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/core/SoundManager.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using engine::Routine;
using ObjectPtr = MenuDirection::ObjectPtr;
using ScrollPtr = MenuDirection::ScrollPtr;
using Groups = std::vector<engine::Ptr<engine::CanvasGroup>>;

// Calls `step` in each frame with the elapsed fraction of the duration (up to 1).
Routine Animate(float seconds, std::function<void(float)> step) {
    for (float time = 0; time < seconds;) {
        time = std::min(time + engine::Time::Delta(), seconds);
        step(time / seconds);
        co_await engine::NextFrame();
    }
}

Routine WaitForStart(MenuDirection::Check checkStart) {
    while (checkStart && !checkStart()) co_await engine::NextFrame();
}

int IndexOf(const std::vector<int>& ids, int id) {
    auto found = std::find(ids.begin(), ids.end(), id);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

ObjectPtr SlotAt(const ScrollPtr& list, int index) {
    const auto& slots = list->Content->Children();
    return index >= 0 && index < static_cast<int>(slots.size()) ? slots[static_cast<std::size_t>(index)]
                                                                : nullptr;
}

ObjectPtr VisualAt(const ScrollPtr& list, int index) {
    ObjectPtr slot = SlotAt(list, index);
    return slot && !slot->Children().empty() ? slot->Children().front() : nullptr;
}

void SetAlpha(const Groups& groups, float alpha) {
    for (const auto& group : groups) group->SetAlpha(alpha);
}

// Fades canvas groups one after another. Skips groups that have been destroyed in the meantime.
Routine FadeOneByOne(Groups groups, float from, float to) {
    constexpr float fadeTime = MenuDirection::ListEnterItemEtenrTime;
    for (float elapsed = 0, last = 0; !groups.empty() && last < fadeTime;) {
        elapsed += engine::Time::Delta();
        for (std::size_t k = 0; k < groups.size(); ++k) {
            last = std::clamp(elapsed - static_cast<float>(k) * MenuDirection::ListEnterItemEtenrGap, 0.0f,
                              fadeTime);
            if (groups[k]) groups[k]->SetAlpha(from + last / fadeTime * (to - from));
        }
        co_await engine::NextFrame();
    }
}

void AddGroup(Groups& groups, const engine::Ptr<engine::CanvasGroup>& group) {
    if (group) groups.push_back(group);
}

}  // namespace

Routine MenuDirection::EnterScreenByFade(engine::Ptr<engine::CanvasGroup> canvasGroup, bool enter,
                                         engine::Action<> finished) {
    canvasGroup->SetAlpha(enter ? 0 : 1);
    co_await engine::Frames(StableFrame);
    co_await Animate(ScreenEnterFadeTime,
                     [=](float fraction) { canvasGroup->SetAlpha(enter ? fraction : 1 - fraction); });
    finished();
}

// Slides a block into or out of the screen while fading it. After sliding out, the block is invisible and
// returns to its original position.
Routine MenuDirection::EnterBlockByMoving(ObjectPtr block, glm::vec2 direction, bool isEnter,
                                          Check checkStart, engine::Action<> finished) {
    auto group = block->Get<engine::CanvasGroup>();
    const glm::vec2 position = block->transform.AnchoredPosition();
    const glm::vec2 outsidePosition =
        position + engine::Canvas::ReferenceResolution * glm::vec2(0.25f, 0.125f) * direction;
    auto show = [=](float visibility) {
        block->transform.SetAnchoredPosition(outsidePosition + visibility * (position - outsidePosition));
        group->SetAlpha(visibility);
    };
    show(isEnter ? 0 : 1);
    co_await WaitForStart(std::move(checkStart));
    co_await Animate(BlockEnterTime, [=](float fraction) { show(isEnter ? fraction : 1 - fraction); });
    finished();
    block->transform.SetAnchoredPosition(position);
}

Routine MenuDirection::EnterScreenByMoving(engine::Ptr<engine::Component> host, Blocks uppers, Blocks lefts,
                                           Blocks rights, Blocks centers, ScrollPtr list, bool isEnter) {
    // The parts of the screen ("blocks") move in stages. For each stage, the number of blocks that haven't
    // finished moving.
    struct Stages {
        bool isStarted = false;
        std::size_t uppers, sides, centers, lists;
    };
    // Use a shared_ptr, because the routines that move the blocks may outlive this routine.
    auto remaining = std::make_shared<Stages>(
        Stages{false, uppers.size(), lefts.size() + rights.size(), centers.size(), list ? 1u : 0u});
    auto move = [&](const Blocks& blocks, glm::vec2 from, Check mayStart, std::size_t Stages::*stage) {
        for (const auto& block : blocks)
            host->StartRoutine(EnterBlockByMoving(block, from, isEnter, mayStart,
                                                  [remaining, stage] { --(*remaining.*stage); }));
    };
    Check uppersDone = [remaining] { return remaining->isStarted && remaining->uppers == 0; };
    Check sidesDone = [remaining, uppersDone] { return uppersDone() && remaining->sides == 0; };
    Check centersDone = [remaining, sidesDone] { return sidesDone() && remaining->centers == 0; };
    move(
        uppers, {0, 1}, [remaining] { return remaining->isStarted; }, &Stages::uppers);
    move(lefts, {-1, 0}, uppersDone, &Stages::sides);
    move(rights, {1, 0}, uppersDone, &Stages::sides);
    move(centers, {0, 0}, sidesDone, &Stages::centers);
    if (list)
        host->StartRoutine(EnterRowList(list, isEnter, centersDone, [remaining] { --remaining->lists; }));

    co_await engine::Frames(StableFrame);
    remaining->isStarted = true;
    while (!centersDone() || remaining->lists > 0) co_await engine::NextFrame();
}

// Fades a list in or out, row by row. The list area fades in before its rows and fades out after them.
Routine MenuDirection::EnterRowList(ScrollPtr scrollRect, bool enter, Check checkStart,
                                    engine::Action<> finished) {
    Groups groups;
    auto area = scrollRect->Get<engine::CanvasGroup>();
    if (enter) AddGroup(groups, area);
    for (const auto& slot : scrollRect->Content->Children())
        if (MenuUtility::CheckRowListItemVisible(scrollRect, slot))
            AddGroup(groups, slot->Get<engine::CanvasGroup>());
    if (scrollRect->VerticalScrollbar)
        AddGroup(groups, scrollRect->VerticalScrollbar->Get<engine::CanvasGroup>());
    if (!enter) AddGroup(groups, area);
    SetAlpha(groups, enter ? 0 : 1);

    co_await engine::Frames(StableFrame);
    co_await WaitForStart(std::move(checkStart));
    co_await FadeOneByOne(groups, enter ? 0 : 1, enter ? 1 : 0);
    for (const auto& group : groups)
        if (group) group->SetAlpha(1);
    finished();
}

Routine MenuDirection::ExitRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs, std::vector<int> newIDs,
                                       std::vector<int> deleteIDs) {
    const float rowStep = MenuUtility::GetRowListItemStepVertical(scrollRect);
    std::vector<int> movedIDs;
    Positions starts, ends;
    std::vector<int> deletedSlots;
    int below = PageCapacity;
    for (int i = 0; i < static_cast<int>(oldIDs.size()); ++i) {
        int id = oldIDs[static_cast<std::size_t>(i)], to = IndexOf(newIDs, id);
        ObjectPtr visual = VisualAt(scrollRect, i);
        if (!visual) continue;
        if (IndexOf(deleteIDs, id) >= 0) {
            deletedSlots.push_back(i);
        } else if (to != i) {
            if (to < 0) to = below++;
            movedIDs.push_back(id);
            starts[id] = ends[id] = visual->transform.AnchoredPosition();
            ends[id].y -= static_cast<float>(to - i) * rowStep;
        }
    }
    auto shrink = [=](float remaining) {
        for (int i : deletedSlots) {
            VisualAt(scrollRect, i)->transform.SetLocalScale(remaining);
            if (auto group = SlotAt(scrollRect, i)->Get<engine::CanvasGroup>()) group->SetAlpha(remaining);
        }
    };
    shrink(1);
    co_await engine::Frames(StableFrame);
    if (!deletedSlots.empty())
        co_await Animate(ListItemExitItemDeleteTime, [=](float fraction) { shrink(1 - fraction); });
    co_await engine::Seconds(ListItemExitItemWaitTime);
    co_await MoveRowListItem(scrollRect, oldIDs, movedIDs, starts, ends, ListItemExitItemMoveTime,
                             ListItemExitItemMoveMax);
    shrink(1);
    SetListItemPosition(scrollRect, oldIDs, movedIDs, starts);
}

Routine MenuDirection::EnterRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs,
                                        std::vector<int> newIDs, int addFront) {
    const float rowStep = MenuUtility::GetRowListItemStepVertical(scrollRect);
    std::vector<int> movedIDs;
    Positions starts, ends;
    int above = -addFront, below = PageCapacity;
    for (int i = 0; i < static_cast<int>(newIDs.size()); ++i) {
        int id = newIDs[static_cast<std::size_t>(i)];
        ObjectPtr visual = VisualAt(scrollRect, i);
        if (!visual || IndexOf(oldIDs, id) >= 0) continue;
        int from = i < addFront ? above++ : below++;
        movedIDs.push_back(id);
        starts[id] = ends[id] = visual->transform.AnchoredPosition();
        starts[id].y -= static_cast<float>(from - i) * rowStep;
        visual->transform.SetAnchoredPosition(starts[id]);
    }
    co_await engine::Frames(StableFrame);
    co_await MoveRowListItem(scrollRect, newIDs, movedIDs, starts, ends, ListItemEnterItemMoveTime,
                             ListItemEnterItemMoveMax);
    SetListItemPosition(scrollRect, newIDs, movedIDs, ends);
}

namespace {

// An animation that moves the rows of a list. Rows that stay outside the visible area aren't animated.
struct RowMovement {
    ScrollPtr list;
    struct Row {
        ObjectPtr slot, visual;
        glm::vec2 end;
        float speed;
    };
    std::vector<Row> rows;

    bool IsVisible(const Row& row, glm::vec2 position) const {
        return MenuUtility::CheckRowListItemVisible(list, row.slot, position);
    }

    enum class Result { Arrived, Visible, Invisible };
    Result Step(float seconds) const {
        Result result = Result::Arrived;
        for (const Row& row : rows) {
            glm::vec2 position = row.visual->transform.AnchoredPosition();
            if (position == row.end || !(IsVisible(row, {0, 0}) || IsVisible(row, row.end))) continue;
            glm::vec2 distance = row.end - position;
            float maxDistance = row.speed * seconds;
            position = glm::length(distance) <= maxDistance
                           ? row.end
                           : position + glm::vec2(0, std::copysign(maxDistance, distance.y));
            row.visual->transform.SetAnchoredPosition(position);
            if (IsVisible(row, position))
                result = Result::Visible;
            else if (result == Result::Arrived)
                result = Result::Invisible;
        }
        return result;
    }
};

}  // namespace

// Moves rows to new positions. Fast-forwards while no moving row is visible, so the player doesn't have to
// wait.
Routine MenuDirection::MoveRowListItem(ScrollPtr scrollRect, std::vector<int> listIDs,
                                       std::vector<int> moveIDs, Positions startPoss, Positions endPoss,
                                       float moveTime, float maxTimes) {
    const float rowStep = MenuUtility::GetRowListItemStepVertical(scrollRect);
    if (moveIDs.empty() || rowStep <= 0) co_return;
    RowMovement movement{scrollRect, {}};
    for (int id : moveIDs) {
        int index = IndexOf(listIDs, id);
        ObjectPtr visual = VisualAt(scrollRect, index);
        if (!visual) continue;
        float rows = glm::length(endPoss[id] - startPoss[id]) / rowStep;
        if (maxTimes > 0) rows = std::min(rows, maxTimes);
        if (rows > 0)
            movement.rows.push_back(
                {SlotAt(scrollRect, index), visual, endPoss[id], rows * rowStep / moveTime});
    }
    for (auto result = RowMovement::Result::Visible; result != RowMovement::Result::Arrived;) {
        if (float seconds = engine::Time::Delta(); seconds > 0) {
            do result = movement.Step(seconds);
            while (result == RowMovement::Result::Invisible);
        }
        co_await engine::NextFrame();
    }
}

void MenuDirection::SetListItemPosition(const ScrollPtr& scrollRect, const std::vector<int>& listIDs,
                                        const std::vector<int>& setIDs, const Positions& poss) {
    for (int id : setIDs)
        if (ObjectPtr visual = VisualAt(scrollRect, IndexOf(listIDs, id)))
            visual->transform.SetAnchoredPosition(poss.at(id));
}

Routine MenuDirection::GridEnterByFade(ObjectPtr gridObject, SoundResourceID soundID) {
    if (soundID != SoundResourceID::None) SoundManager::Instance()->PlaySound(soundID);
    LoadingScope locked(LoadingScope::Kind::Lock);
    co_await FadeOneByOne(gridObject->GetAllInChildren<engine::CanvasGroup>(), 0, 1);
}

Routine MenuDirection::GridExitByFade(ScrollPtr scrollRect) {
    LoadingScope locked(LoadingScope::Kind::Lock);
    co_await FadeOneByOne({scrollRect->Get<engine::CanvasGroup>()}, 1, 0);
}

}  // namespace game
