/*
 * Answers the requests that list, open and count a club's presents, and the one that uses up an
 * item to restore vitality. AddItemRequests() registers the handlers, which work directly on the
 * caller's club. A present starts as unopened and becomes either opened or expired, after which it
 * belongs to the history. No timer does this: the present handlers call ExpirePresents() first, so
 * that what they list, open or count matches the current time.
 */
#include <algorithm>

#include "game/masterdata/item/ItemDatabase.h"
#include "game/net/ShopMessages.h"
#include "sample/server/RequestRouter.h"

// Request handlers for the present box and for using items.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

using PresentState = UserPresent::PresentState;

// Compares the dates as text, so both need the same format, in which alphabetical order is also
// the order in time. A present without a date never expires, and one whose date equals the current
// time has already expired.
bool IsExpired(const UserPresent& present, std::int64_t now) {
    return present.expire_dt.HasValue() && std::string(present.expire_dt) <= FormatDate(now);
}

void ExpirePresents(Club& club, std::int64_t now) {
    for (auto& present : club.presents) {
        if (present->state != PresentState::Unopened || !IsExpired(*present, now)) continue;
        // Changes a copy and puts it in the box, so that others who share the old object don't see
        // it change.
        present = Clone(*present);
        present->state = PresentState::Expired;
        // Uses the expiry date instead of the current time, so the place in the history doesn't
        // depend on when a request happens to notice the expiry.
        present->open_dt = std::string(present->expire_dt);
    }
}

// Removes the presents that were opened longest ago if the history has become too long.
void LimitPresentHistory(Club& club) {
    constexpr int maxOpened = 300;
    std::vector<std::string> dates;
    for (const auto& present : club.presents)
        if (present->state != PresentState::Unopened) dates.push_back(present->open_dt);
    // This also ensures that there are enough dates to step back `maxOpened` places from the end
    // below.
    if (std::ssize(dates) <= maxOpened) return;

    const auto oldestKept = dates.end() - maxOpened;
    // Puts the oldest date to keep in its sorted place without sorting the rest. With 302 dates,
    // that is index 2, and the two dates before it are not newer.
    std::ranges::nth_element(dates, oldestKept);
    std::erase_if(club.presents, [&](const auto& present) {
        // Presents with exactly the oldest kept date stay, so the history can remain longer than
        // 300 if several were opened at the same time.
        return present->state != PresentState::Unopened && std::string(present->open_dt) < *oldestKept;
    });
}

int CountUnopened(const Club& club) {
    return static_cast<int>(std::ranges::count_if(
        club.presents, [](const auto& present) { return present->state == PresentState::Unopened; }));
}

using PresentListRequest = MessageItemGetPresentList::MessageSendData;

bool HasRequestedType(const UserPresent& present, PresentListRequest::ObjType requestedType) {
    const bool isItem = present.obj_type == UserPresent::ObjType::Item;
    // Currencies are stored as items too, but the client's filter treats them as a separate group.
    const bool isCurrencyPresent = isItem && IsCurrency(present.obj_id);
    switch (requestedType) {
        case PresentListRequest::ObjType::OnlyItem:
            return isItem && !isCurrencyPresent;
        case PresentListRequest::ObjType::OnlyFootballer:
            return !isItem;
        case PresentListRequest::ObjType::OnlyOhter:
            return isCurrencyPresent;
        default:
            return true;
    }
}

bool HasRequestedExpiry(const UserPresent& present, PresentListRequest::ExpirationState requestedState) {
    // This goes by the state stored in the present, whereas IsExpired() goes by the date.
    const bool canExpire = present.expire_date_state == UserPresent::ExpireDateState::Expire;
    switch (requestedState) {
        case PresentListRequest::ExpirationState::No:
            return !canExpire;
        case PresentListRequest::ExpirationState::Have:
            return canExpire;
        default:
            return true;
    }
}

bool IsInList(const UserPresent& present, const PresentListRequest& request) {
    // The client has two lists: presents that can still be opened, and a history of opened and expired ones.
    const bool isUnopened = present.state == PresentState::Unopened;
    const bool wantsUnopened = request.state == PresentListRequest::PresentState::Unopened;
    return isUnopened == wantsUnopened && HasRequestedType(present, request.obj_type) &&
           HasRequestedExpiry(present, request.expire_date_state);
}

void SortPresents(List<UserPresent>& presents, PresentListRequest::SortOrder order) {
    using enum PresentListRequest::SortOrder;
    const bool isByOpening = order == OpenOld || order == OpenNew;
    // The dates are sorted from old to new. Presents with equal dates keep their order in the box,
    // or get the reverse order if the list is reversed below.
    std::ranges::stable_sort(presents, {}, [&](const auto& present) -> const std::string& {
        return isByOpening ? present->open_dt : present->create_dt;
    });
    const bool isNewestFirst = order == New || order == OpenNew;
    if (isNewestFirst) std::ranges::reverse(presents);
}

MessageItemGetPresentList::MessageReceiveData ListPresents(Caller& caller,
                                                           const PresentListRequest& request) {
    ExpirePresents(*caller.club, caller.now);
    List<UserPresent> presents = Empty;
    for (const auto& present : caller.club->presents)
        if (IsInList(*present, request)) presents.push_back(present);
    SortPresents(presents, request.order);

    // A page size of at least 1 prevents a division by zero below.
    const int count = static_cast<int>(presents.size()), pageSize = std::max(1, request.per_page);
    // With 45 presents and 20 per page, page 3 starts at index 40 and ends at 45, and max_page is
    // 64 / 20 = 3. A page after the last one is empty, because `first` is then not below `end`.
    const int first = std::max(0, request.page - 1) * pageSize;  // the first page has the number 1
    const int end = std::min(count, first + pageSize);
    MessageItemGetPresentList::MessageReceiveData reply;
    reply.item_count = count;
    reply.max_page = (count + pageSize - 1) / pageSize;
    for (int i = first; i < end; i++) reply.item_list.push_back(presents[i]);
    return reply;
}

using OpenedPresent = MessageItemGetPresent::MessageReceiveData::UserPresentExtra;

// Gives the club the content of a present, if it can hold it.
OpenedPresent::ReceiveResult OpenPresent(Club& club, UserPresent& present, std::int64_t now) {
    using enum OpenedPresent::ReceiveResult;
    if (present.state == PresentState::Opened) return AlreadyRceived;
    if (present.state == PresentState::Expired) return Expires;

    const int type = static_cast<int>(present.obj_type);
    // A present is given completely or not at all. If there isn't enough room, it stays unopened
    // and can be opened later.
    if (club.FreeCapacity(type, present.obj_id) < present.obj_count)
        return type == ObjectType::Footballer ? FullFootballers : FullItems;

    club.Give(type, present.obj_id, present.obj_count);
    present.state = PresentState::Opened;
    present.open_dt = FormatDate(now);
    return Success;
}

// Returns true if the club has never owned the item or footballer in a present.
bool HasNewContent(const Club& club, const UserPresent& present) {
    // Footballers are looked up in the club's history rather than in its current squad list, so
    // one who has left still counts as known.
    if (present.obj_type == UserPresent::ObjType::Footballer)
        return std::ranges::find(club.history, present.obj_id) == club.history.end();
    return !club.Item(present.obj_id);
}

MessageItemGetPresent::MessageReceiveData OpenPresents(
    Caller& caller, const MessageItemGetPresent::MessageSendData& request) {
    using enum OpenedPresent::ReceiveResult;
    Club& club = *caller.club;
    ExpirePresents(club, caller.now);
    // Footballers from this index on are the new ones for the reply. This relies on Give() adding
    // them at the end of the list.
    const std::size_t oldFootballerCount = club.footballers.size();

    MessageItemGetPresent::MessageReceiveData reply;
    for (auto& present : club.presents) {
        // Goes through the box, not the requested ids, so an unknown id is ignored and a repeated
        // one opens its present once.
        if (std::ranges::find(request.ids, present->id) == request.ids.end()) continue;
        auto opened = std::make_shared<OpenedPresent>();
        // This must be checked before the present is opened, because the club owns the content
        // afterwards.
        opened->is_new = HasNewContent(club, *present);
        present = Clone(*present);
        opened->result = OpenPresent(club, *present, caller.now);
        // Copied after opening, so that the reply contains the new state and opening date.
        static_cast<UserPresent&>(*opened) = *present;

        // The comparisons add 0 or 1. A present that had already been opened raises none of the
        // three counts.
        reply.open_cnt += opened->result == Success;
        reply.overflow_cnt += opened->result == FullFootballers || opened->result == FullItems;
        reply.expired_cnt += opened->result == Expires;
        reply.user_presents.push_back(opened);
    }

    // Removing presents has to wait until the loop over them has ended.
    LimitPresentHistory(club);

    reply.user_items = club.items;
    reply.user_footballers = Empty;
    for (std::size_t i = oldFootballerCount; i < club.footballers.size(); i++)
        reply.user_footballers.push_back(club.footballers[i]);
    reply.user_point = club.point;
    // Includes the presents that stayed unopened for lack of room.
    reply.item_count = CountUnopened(club);
    return reply;
}

// Clears the season's rewards once the player has seen them.
void ClearSeenResults(Caller& caller) {
    // Reads and resets the flag in one step, so results that arrive later aren't cleared until the
    // flag is set again.
    const bool areSeen = std::exchange(caller.club->results_told, false);
    if (!areSeen || caller.club->results.empty()) return;
    caller.club->results.clear();
    caller.world.isDirty = true;
}

}  // namespace

void AddItemRequests(RequestRouter& requests) {
    requests.On<MessageItemGetPresentList>(ListPresents);
    requests.On<MessageItemGetPresent>(OpenPresents);
    requests.On<MessageGetNewPresentNum>([](Caller& caller) {
        ExpirePresents(*caller.club, caller.now);
        ClearSeenResults(caller);  // the home screen sends this request after displaying them
        return MessageGetNewPresentNum::MessageReceiveData{.num = CountUnopened(*caller.club)};
    });
    requests.On<MessageUseUserItem>([](Caller& caller, const MessageUseUserItem::MessageSendData& request) {
        // The type is checked before the payment, so a refused request doesn't use up the item.
        if (TypeOf(request.item_id) != ItemType::UserVitalityRecoverItem)
            throw Refusal(INVALID_ARGUMENT, "this item doesn't restore vitality");
        // Takes one item, or refuses the request before any vitality is added.
        if (!caller.club->Pay(request.item_id, 1)) throw Refusal(NOT_ENOUGH_POINT);

        caller.club->AddVitality(ItemDatabase::Get(request.item_id).ItemParam1);
        caller.club->RecoverVitality(caller.now);
        return MessageUseUserItem::MessageReceiveData{.user_items = caller.club->items,
                                                      .user_point = caller.club->point};
    });
}

}  // namespace sample
