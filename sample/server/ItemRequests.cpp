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

bool IsExpired(const UserPresent& present, std::int64_t now) {
    return present.expire_dt.HasValue() && std::string(present.expire_dt) <= FormatDate(now);
}

void ExpirePresents(Club& club, std::int64_t now) {
    for (auto& present : club.presents) {
        if (present->state != PresentState::Unopened || !IsExpired(*present, now)) continue;
        present = Clone(*present);
        present->state = PresentState::Expired;
        present->open_dt = std::string(present->expire_dt);
    }
}

int CountUnopened(const Club& club) {
    return static_cast<int>(std::ranges::count_if(
        club.presents, [](const auto& present) { return present->state == PresentState::Unopened; }));
}

bool MatchesFilter(const UserPresent& present, const MessageItemGetPresentList::MessageSendData& request) {
    using Request = MessageItemGetPresentList::MessageSendData;
    bool isItem = present.obj_type == UserPresent::ObjType::Item;
    bool isCurrency = isItem && (present.obj_id == ItemId::Coins || present.obj_id == ItemId::Cash);
    bool hasRequestedType = request.obj_type == Request::ObjType::OnlyItem         ? isItem && !isCurrency
                            : request.obj_type == Request::ObjType::OnlyFootballer ? !isItem
                            : request.obj_type == Request::ObjType::OnlyOhter      ? isCurrency
                                                                                   : true;
    bool canExpire = present.expire_date_state == UserPresent::ExpireDateState::Expire;
    bool hasRequestedExpiry = request.expire_date_state == Request::ExpirationState::No     ? !canExpire
                              : request.expire_date_state == Request::ExpirationState::Have ? canExpire
                                                                                            : true;
    // The client has two lists: presents that can still be opened, and a history of opened and expired ones.
    bool isUnopened = present.state == PresentState::Unopened;
    return hasRequestedType && hasRequestedExpiry &&
           isUnopened == (request.state == Request::PresentState::Unopened);
}

MessageItemGetPresentList::MessageReceiveData ListPresents(
    Caller& caller, const MessageItemGetPresentList::MessageSendData& request) {
    using Order = MessageItemGetPresentList::MessageSendData::SortOrder;
    ExpirePresents(*caller.club, caller.now);
    List<UserPresent> presents = Empty;
    for (const auto& present : caller.club->presents)
        if (MatchesFilter(*present, request)) presents.push_back(present);
    bool isSortedByOpening = request.order == Order::OpenOld || request.order == Order::OpenNew;
    std::ranges::stable_sort(presents, {}, [&](const auto& present) -> const std::string& {
        return isSortedByOpening ? present->open_dt : present->create_dt;
    });
    if (request.order == Order::New || request.order == Order::OpenNew) std::ranges::reverse(presents);

    MessageItemGetPresentList::MessageReceiveData reply;
    int count = static_cast<int>(presents.size()), page = std::max(1, request.per_page);
    reply.item_count = count;
    reply.max_page = (count + page - 1) / page;
    for (int i = std::max(0, request.page - 1) * page; i < count && i < std::max(1, request.page) * page; i++)
        reply.item_list.push_back(presents[i]);
    return reply;
}

using OpenedPresent = MessageItemGetPresent::MessageReceiveData::UserPresentExtra;

OpenedPresent::ReceiveResult Open(Club& club, UserPresent& present, std::int64_t now) {
    using enum OpenedPresent::ReceiveResult;
    if (present.state == PresentState::Opened) return AlreadyRceived;
    if (present.state == PresentState::Expired) return Expires;
    const int type = static_cast<int>(present.obj_type);
    if (club.FreeCapacity(type, present.obj_id) < present.obj_count)
        return type == ObjectType::Footballer ? FullFootballers : FullItems;
    club.Give(type, present.obj_id, present.obj_count);
    present.state = PresentState::Opened;
    present.open_dt = FormatDate(now);
    return Success;
}

MessageItemGetPresent::MessageReceiveData OpenPresents(
    Caller& caller, const MessageItemGetPresent::MessageSendData& request) {
    Club& club = *caller.club;
    ExpirePresents(club, caller.now);
    MessageItemGetPresent::MessageReceiveData reply;
    std::size_t before = club.footballers.size();
    for (auto& present : club.presents) {
        if (std::ranges::find(request.ids, present->id) == request.ids.end()) continue;
        auto opened = std::make_shared<OpenedPresent>();
        opened->is_new = present->obj_type == UserPresent::ObjType::Footballer
                             ? std::ranges::find(club.history, present->obj_id) == club.history.end()
                             : !club.Item(present->obj_id);
        present = Clone(*present);
        opened->result = Open(club, *present, caller.now);
        static_cast<UserPresent&>(*opened) = *present;
        using enum OpenedPresent::ReceiveResult;
        reply.open_cnt += opened->result == Success;
        reply.overflow_cnt += opened->result == FullFootballers || opened->result == FullItems;
        reply.expired_cnt += opened->result == Expires;
        reply.user_presents.push_back(opened);
    }
    reply.user_items = club.items;
    reply.user_footballers = Empty;
    for (std::size_t i = before; i < club.footballers.size(); i++)
        reply.user_footballers.push_back(club.footballers[i]);
    reply.user_point = club.point;
    reply.item_count = CountUnopened(club);
    return reply;
}

}  // namespace

void AddItemRequests(RequestRouter& requests) {
    requests.On<MessageItemGetPresentList>(ListPresents);
    requests.On<MessageItemGetPresent>(OpenPresents);
    requests.On<MessageGetNewPresentNum>([](Caller& caller) {
        ExpirePresents(*caller.club, caller.now);
        // Clears the season results once the player has seen them: the home screen sends this request after
        // displaying them.
        if (std::exchange(caller.club->results_told, false) && !caller.club->results.empty()) {
            caller.club->results.clear();
            caller.world.isDirty = true;
        }
        return MessageGetNewPresentNum::MessageReceiveData{{}, CountUnopened(*caller.club)};
    });
    requests.On<MessageUseUserItem>([](Caller& caller, const MessageUseUserItem::MessageSendData& request) {
        if (TypeOf(request.item_id) != ItemType::UserVitalityRecoverItem)
            throw Refusal(INVALID_ARGUMENT, "this item doesn't restore vitality");
        if (!caller.club->Pay(request.item_id, 1)) throw Refusal(NOT_ENOUGH_POINT);
        caller.club->AddVitality(ItemDatabase::Get(request.item_id).ItemParam1);
        caller.club->RecoverVitality(caller.now);
        return MessageUseUserItem::MessageReceiveData{{}, caller.club->items, caller.club->point};
    });
}

}  // namespace sample
