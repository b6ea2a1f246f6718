#include "game/shop/ExpirationViewSet.h"

#include "engine/core/Register.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/ui/MenuUtility.h"

namespace game {
namespace {

using DateStatus = MenuUtility::ExpirationStatus;

// For each PurposeType, the text keys of the titles by StatusType.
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
    const DateTime now = MenuUtility::CurrentTime();
    auto showDate = [&](StatusType status, DateStatus dateStatus) {
        ExpirationDates[static_cast<std::size_t>(status)]->SetText(
            MenuUtility::GetRemainingTimeText(dateStatus, *Expiration, now));
    };

    if (forceStatus) {
        ShowStatus(forceStatus);
        // The date of receipt is displayed without a countdown.
        if (forceStatus == StatusType::Received && Expiration)
            showDate(StatusType::Received, DateStatus::Normal);
        return;
    }

    if (!Expiration) {
        ShowStatus(std::nullopt);
        NeedUpdate = false;
        return;
    }

    const DateStatus dateStatus = MenuUtility::GetRemainingTimeStatus(*Expiration, now);
    const auto status = static_cast<StatusType>(dateStatus);
    ShowStatus(status);
    showDate(status, dateStatus);
    if (dateStatus == DateStatus::Expired) NeedUpdate = false;
}

// Shows the container for a status and hides the others. Without a status, hides all containers.
void ExpirationViewSet::ShowStatus(std::optional<StatusType> status) {
    for (int i = 0; i < static_cast<int>(StatusType::Kind); ++i)
        ExpirationContainers[i]->SetActive(status == static_cast<StatusType>(i));
    if (!status) return;

    const int index = static_cast<int>(*status);
    if (*status >= StatusType::Kind) {
        Debug::LogError("wrong StatusType=", EnumName(*status), "(", index, ")");
        return;
    }
    ExpirationTitles[index]->SetText(TextOf(TitleKeys[static_cast<int>(Purpose)][index]));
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
