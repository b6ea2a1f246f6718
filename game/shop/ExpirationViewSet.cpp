#include "game/shop/ExpirationViewSet.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

constexpr const char* TitleKeys[][4] = {
    {"COMMON_EXPIRATION_RECEIVE_NORMAL", "COMMON_EXPIRATION_RECEIVE_SOON",
     "COMMON_EXPIRATION_RECEIVE_EXPIRED", "COMMON_EXPIRATION_RECEIVE_RECEIVED"},
    {"COMMON_EXPIRATION_USE_NORMAL", "COMMON_EXPIRATION_USE_SOON", "COMMON_EXPIRATION_USE_EXPIRED",
     "COMMON_EXPIRATION_RECEIVE_RECEIVED"},
};

}  // namespace

void ExpirationViewSet::SetupExpiration(PurposeType purpose, const std::string& expiration) {
    NeedUpdate = true;
    Purpose = purpose;
    Expiration = expiration.empty() ? std::nullopt : MenuUtility::ConvertServerTimeToClientTime(expiration);
    UpdateExpiration();
}

void ExpirationViewSet::SetupReceived(const std::string& received) {
    NeedUpdate = false;
    Purpose = PurposeType::Receive;
    Expiration = MenuUtility::ConvertServerTimeToClientTime(received);
    UpdateExpiration(StatusType::Received);
}

void ExpirationViewSet::OnFrame() {
    if (NeedUpdate) UpdateExpiration();
}

void ExpirationViewSet::UpdateExpiration(std::optional<StatusType> forceStatus) {
    using DateStatus = MenuUtility::ExpirationStatus;
    DateTime now = MenuUtility::CurrentTime();
    std::optional<DateStatus> dateStatus;
    if (!forceStatus && Expiration) dateStatus = MenuUtility::GetRemainingTimeStatus(*Expiration, now);
    if (!forceStatus && dateStatus.value_or(DateStatus::Expired) == DateStatus::Expired) NeedUpdate = false;
    int status = forceStatus  ? static_cast<int>(*forceStatus)
                 : dateStatus ? static_cast<int>(*dateStatus)
                              : -1;
    for (int i = 0; i < static_cast<int>(StatusType::Kind); ++i)
        ExpirationContainers[i]->SetActive(i == status);
    if (status >= static_cast<int>(StatusType::Kind))
        Debug::LogError("wrong StatusType=", EnumName(*forceStatus), "(", status, ")");
    if (status < 0 || status >= static_cast<int>(StatusType::Kind)) return;

    ExpirationTitles[status]->SetText(
        TextManager::Instance().GetString(TitleKeys[static_cast<int>(Purpose)][status]));
    if (status == static_cast<int>(StatusType::Received)) dateStatus = DateStatus::Normal;
    if (dateStatus && Expiration)
        ExpirationDates[status]->SetText(MenuUtility::GetRemainingTimeText(*dateStatus, *Expiration, now));
}

void ExpirationViewSet::CopyFrom(const engine::Ptr<ExpirationViewSet>& source) {
    if (!source || source == engine::Ptr<ExpirationViewSet>(this)) return;
    NeedUpdate = source->NeedUpdate;
    Purpose = source->Purpose;
    Expiration = source->Expiration;
    for (size_t i = 0; i < ExpirationContainers.size(); ++i) {
        ExpirationContainers[i]->SetActive(source->ExpirationContainers[i]->ActiveSelf());
        ExpirationTitles[i]->SetText(source->ExpirationTitles[i]->GetText());
        ExpirationDates[i]->SetText(source->ExpirationDates[i]->GetText());
    }
}

REGISTER_COMPONENT(ExpirationViewSet)

}  // namespace game
