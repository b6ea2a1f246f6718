#include "game/ui/screens/MenuDirection.h"

#include <algorithm>
#include <array>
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
Routine FadeOneByOne(Groups groups, float startAlpha, float endAlpha) {
    if (groups.empty()) co_return;
    constexpr float fadeTime = MenuDirection::ListEnterItemEtenrTime;
    float elapsed = 0;
    // Returns how long a group has been fading.
    auto timeOf = [&](std::size_t group) {
        const float start = static_cast<float>(group) * MenuDirection::ListEnterItemEtenrGap;
        return std::clamp(elapsed - start, 0.0f, fadeTime);
    };
    while (timeOf(groups.size() - 1) < fadeTime) {
        elapsed += engine::Time::Delta();
        for (std::size_t i = 0; i < groups.size(); ++i)
            if (groups[i]) groups[i]->SetAlpha(startAlpha + timeOf(i) / fadeTime * (endAlpha - startAlpha));
        co_await engine::NextFrame();
    }
}

void AddGroup(Groups& groups, const engine::Ptr<engine::CanvasGroup>& group) {
    if (group) groups.push_back(group);
}

// Returns the visible parts of a list in the order in which they fade. The list area fades in before its rows
// and fades out after them.
Groups FadeOrder(const ScrollPtr& list, bool enter) {
    Groups groups;
    const auto area = list->Get<engine::CanvasGroup>();
    if (enter) AddGroup(groups, area);
    for (const auto& slot : list->Content->Children())
        if (MenuUtility::CheckRowListItemVisible(list, slot))
            AddGroup(groups, slot->Get<engine::CanvasGroup>());
    if (list->VerticalScrollbar) AddGroup(groups, list->VerticalScrollbar->Get<engine::CanvasGroup>());
    if (!enter) AddGroup(groups, area);
    return groups;
}

// Counts the parts of a screen that haven't finished moving. The parts move in stages. A stage begins when
// all previous ones are complete.
struct ScreenMovement {
    enum Stage { Uppers, Sides, Centers, List, End };

    bool isStarted = false;
    std::array<std::size_t, End> moving{};

    bool HasReached(Stage stage) const {
        return isStarted && std::all_of(moving.begin(), moving.begin() + stage,
                                        [](std::size_t count) { return count == 0; });
    }
};

// Returns a condition that is true when a stage may begin.
MenuDirection::Check MayStart(std::shared_ptr<ScreenMovement> movement, ScreenMovement::Stage stage) {
    return [=] { return movement->HasReached(stage); };
}

// Returns a callback for a part that has finished moving.
engine::Action<> OnPartFinished(std::shared_ptr<ScreenMovement> movement, ScreenMovement::Stage stage) {
    return [=] { --movement->moving[stage]; };
}

// The rows of a list that move to other positions.
struct RowMoves {
    std::vector<int> ids;
    MenuDirection::Positions starts, ends;

    void Add(int id, glm::vec2 start, glm::vec2 end) {
        ids.push_back(id);
        starts[id] = start;
        ends[id] = end;
    }
};

// Returns the position of a row after it has moved down by a number of rows.
glm::vec2 MovedDown(glm::vec2 position, int rows, float rowStep) {
    return {position.x, position.y - static_cast<float>(rows) * rowStep};
}

// Determines where the rows of a list move when some of them are deleted. Rows that aren't in `newIDs` leave
// the page at its lower end.
RowMoves MovesAfterDeletion(const ScrollPtr& list, const std::vector<int>& oldIDs,
                            const std::vector<int>& newIDs, const std::vector<int>& deleteIDs) {
    const float rowStep = MenuUtility::GetRowListItemStepVertical(list);
    RowMoves moves;
    int nextBelowPage = MenuDirection::PageCapacity;
    for (int oldIndex = 0; oldIndex < static_cast<int>(oldIDs.size()); ++oldIndex) {
        const int id = oldIDs[static_cast<std::size_t>(oldIndex)];
        const ObjectPtr visual = VisualAt(list, oldIndex);
        int newIndex = IndexOf(newIDs, id);
        if (!visual || IndexOf(deleteIDs, id) >= 0 || newIndex == oldIndex) continue;

        if (newIndex < 0) newIndex = nextBelowPage++;
        const glm::vec2 position = visual->transform.AnchoredPosition();
        moves.Add(id, position, MovedDown(position, newIndex - oldIndex, rowStep));
    }
    return moves;
}

// Determines from where the new rows of a list move to their positions. The first `addFront` rows come from
// above the page, all others from below.
RowMoves MovesOfNewRows(const ScrollPtr& list, const std::vector<int>& oldIDs, const std::vector<int>& newIDs,
                        int addFront) {
    const float rowStep = MenuUtility::GetRowListItemStepVertical(list);
    RowMoves moves;
    int nextAbovePage = -addFront, nextBelowPage = MenuDirection::PageCapacity;
    for (int index = 0; index < static_cast<int>(newIDs.size()); ++index) {
        const int id = newIDs[static_cast<std::size_t>(index)];
        const ObjectPtr visual = VisualAt(list, index);
        if (!visual || IndexOf(oldIDs, id) >= 0) continue;

        int startIndex = 0;
        if (index < addFront)
            startIndex = nextAbovePage++;
        else
            startIndex = nextBelowPage++;
        const glm::vec2 position = visual->transform.AnchoredPosition();
        moves.Add(id, MovedDown(position, startIndex - index, rowStep), position);
    }
    return moves;
}

}  // namespace

// Fades a screen in or out.
Routine MenuDirection::EnterScreenByFade(engine::Ptr<engine::CanvasGroup> canvasGroup, bool enter,
                                         engine::Action<> finished) {
    canvasGroup->SetAlpha(enter ? 0 : 1);
    co_await engine::Frames(StableFrame);
    co_await Animate(ScreenEnterFadeTime,
                     [=](float fraction) { canvasGroup->SetAlpha(enter ? fraction : 1 - fraction); });
    finished();
}

Routine MenuDirection::SwitchByFade(engine::Ptr<engine::CanvasGroup> previous,
                                    engine::Ptr<engine::CanvasGroup> next) {
    LoadingScope touchLock(LoadingScope::Kind::Lock);
    next->SetAlpha(0);
    next->Object()->SetActive(true);

    auto fadeOut = previous->StartRoutine(EnterScreenByFade(previous, false));
    co_await EnterScreenByFade(next, true);
    co_await fadeOut;
    previous->Object()->SetActive(false);
}

// Slides a block into or out of the screen while fading it. After sliding out, the block is invisible and
// returns to its original position.
Routine MenuDirection::EnterBlockByMoving(ObjectPtr block, glm::vec2 direction, bool isEnter,
                                          Check checkStart, engine::Action<> finished) {
    constexpr glm::vec2 distance{0.25f, 0.125f};  // as a fraction of the screen size
    auto group = block->Get<engine::CanvasGroup>();
    const glm::vec2 position = block->transform.AnchoredPosition();
    const glm::vec2 outsidePosition = position + engine::Canvas::ReferenceResolution * distance * direction;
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

// Shows or hides the parts of a screen one after another.
Routine MenuDirection::EnterScreenByMoving(engine::Ptr<engine::Component> host, ScreenParts parts,
                                           bool isEnter) {
    using Stage = ScreenMovement::Stage;
    // A shared_ptr, because the routines that move the blocks may outlive this routine.
    auto movement = std::make_shared<ScreenMovement>();
    auto move = [&](const Blocks& blocks, glm::vec2 direction, Stage stage) {
        movement->moving[stage] += blocks.size();
        for (const auto& block : blocks)
            host->StartRoutine(EnterBlockByMoving(block, direction, isEnter, MayStart(movement, stage),
                                                  OnPartFinished(movement, stage)));
    };
    move(parts.uppers, {0, 1}, Stage::Uppers);
    move(parts.lefts, {-1, 0}, Stage::Sides);
    move(parts.rights, {1, 0}, Stage::Sides);
    move(parts.centers, {0, 0}, Stage::Centers);
    if (parts.list) {
        movement->moving[Stage::List] = 1;
        host->StartRoutine(EnterRowList(parts.list, isEnter, MayStart(movement, Stage::List),
                                        OnPartFinished(movement, Stage::List)));
    }

    co_await engine::Frames(StableFrame);
    movement->isStarted = true;
    while (!movement->HasReached(Stage::End)) co_await engine::NextFrame();
}

// Fades a list in or out, row by row.
Routine MenuDirection::EnterRowList(ScrollPtr scrollRect, bool enter, Check checkStart,
                                    engine::Action<> finished) {
    const float startAlpha = enter ? 0 : 1, endAlpha = enter ? 1 : 0;
    const Groups groups = FadeOrder(scrollRect, enter);
    SetAlpha(groups, startAlpha);
    co_await engine::Frames(StableFrame);
    co_await WaitForStart(std::move(checkStart));
    co_await FadeOneByOne(groups, startAlpha, endAlpha);

    for (const auto& group : groups)
        if (group) group->SetAlpha(1);
    finished();
}

Routine MenuDirection::ExitRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs, std::vector<int> newIDs,
                                       std::vector<int> deleteIDs) {
    const RowMoves moves = MovesAfterDeletion(scrollRect, oldIDs, newIDs, deleteIDs);
    std::vector<int> deletedSlots;
    for (int i = 0; i < static_cast<int>(oldIDs.size()); ++i)
        if (VisualAt(scrollRect, i) && IndexOf(deleteIDs, oldIDs[static_cast<std::size_t>(i)]) >= 0)
            deletedSlots.push_back(i);
    auto scaleDeletedRows = [=](float scale) {
        for (int slot : deletedSlots) {
            VisualAt(scrollRect, slot)->transform.SetLocalScale(scale);
            if (auto group = SlotAt(scrollRect, slot)->Get<engine::CanvasGroup>()) group->SetAlpha(scale);
        }
    };

    scaleDeletedRows(1);
    co_await engine::Frames(StableFrame);
    if (!deletedSlots.empty())
        co_await Animate(ListItemExitItemDeleteTime, [=](float fraction) { scaleDeletedRows(1 - fraction); });
    co_await engine::Seconds(ListItemExitItemWaitTime);
    co_await MoveRowListItem(scrollRect, oldIDs, moves.ids, moves.starts, moves.ends,
                             ListItemExitItemMoveTime, ListItemExitItemMoveMax);

    // Restore the original state of all rows.
    scaleDeletedRows(1);
    SetListItemPosition(scrollRect, oldIDs, moves.ids, moves.starts);
}

Routine MenuDirection::EnterRowListItem(ScrollPtr scrollRect, std::vector<int> oldIDs,
                                        std::vector<int> newIDs, int addFront) {
    const RowMoves moves = MovesOfNewRows(scrollRect, oldIDs, newIDs, addFront);
    SetListItemPosition(scrollRect, newIDs, moves.ids, moves.starts);
    co_await engine::Frames(StableFrame);
    co_await MoveRowListItem(scrollRect, newIDs, moves.ids, moves.starts, moves.ends,
                             ListItemEnterItemMoveTime, ListItemEnterItemMoveMax);
    SetListItemPosition(scrollRect, newIDs, moves.ids, moves.ends);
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

    // In ascending order of priority, because MoveRows returns the highest state of all rows.
    enum class State { Arrived, MovingUnseen, MovingVisibly };

    State MoveRow(const Row& row, float seconds) const {
        const glm::vec2 start = row.visual->transform.AnchoredPosition();
        const bool staysOutside = !IsVisible(row, {0, 0}) && !IsVisible(row, row.end);
        if (start == row.end || staysOutside) return State::Arrived;

        const glm::vec2 distance = row.end - start;
        const float maxDistance = row.speed * seconds;
        const bool arrives = glm::length(distance) <= maxDistance;
        const glm::vec2 position =
            arrives ? row.end : start + glm::vec2(0, std::copysign(maxDistance, distance.y));
        row.visual->transform.SetAnchoredPosition(position);
        return IsVisible(row, position) ? State::MovingVisibly : State::MovingUnseen;
    }

    State MoveRows(float seconds) const {
        State highest = State::Arrived;
        for (const Row& row : rows) highest = std::max(highest, MoveRow(row, seconds));
        return highest;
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

    RowMovement movement{.list = scrollRect};
    for (int id : moveIDs) {
        int index = IndexOf(listIDs, id);
        ObjectPtr visual = VisualAt(scrollRect, index);
        if (!visual) continue;
        float rows = glm::length(endPoss[id] - startPoss[id]) / rowStep;
        if (maxTimes > 0) rows = std::min(rows, maxTimes);
        if (rows <= 0) continue;
        movement.rows.push_back({.slot = SlotAt(scrollRect, index),
                                 .visual = visual,
                                 .end = endPoss[id],
                                 .speed = rows * rowStep / moveTime});
    }

    using State = RowMovement::State;
    State state = State::MovingVisibly;
    while (state != State::Arrived) {
        const float seconds = engine::Time::Delta();
        if (seconds > 0) state = movement.MoveRows(seconds);
        while (state == State::MovingUnseen) state = movement.MoveRows(seconds);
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
