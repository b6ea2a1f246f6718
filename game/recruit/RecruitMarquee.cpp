#include "game/recruit/RecruitMarquee.h"

#include "engine/text/TextLayout.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/design/ColorType.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

using Draw = MessageGetGachaMarquee::GachaMarqueeInfo;
using FooterMessage = CommonHeaderController::FooterMessage;

// Returns the footballer's name. If he is missing from the client's master table, returns the name in the
// server's reply.
std::string NameOf(const Draw& draw) {
    const FootballerMaster card =
        draw.footballer_id > 0 ? FootballerDatabase::Get(draw.footballer_id) : FootballerMaster();
    constexpr bool isLongName = false;
    return card.Id ? FootballerDatabaseExtension::GetVisibleName(card, isLongName)
                   : engine::EscapeTags(draw.footballer_name);
}

// Returns the parts of each message. The string GACHA_MARQUEE_MESSAGE_FORMAT lists them, each followed by the
// width of the gap after it in reference pixels. For example, "DATE_TEXT:26;USER_TEXT:14;FOOTBALLER_TEXT:90".
std::vector<std::string> MessageParts() {
    constexpr const char* key = "GACHA_MARQUEE_MESSAGE_FORMAT";
    const std::string format = TextManager::Instance().IsKeyCheck(key) ? TextOf(key) : "";
    std::vector<std::string> parts;
    std::size_t start = 0;
    while (start < format.size()) {
        const std::size_t end = std::min(format.find(';', start), format.size());
        parts.push_back(format.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

FooterMessage CreatePart(const std::string& part, const Draw& draw) {
    FooterMessage message;
    if (part.starts_with("DATE_TEXT")) {
        message.message = MenuUtility::GetDateText(draw.get_dt);
    } else if (part.starts_with("USER_TEXT")) {
        message.message = TextOf("GACHA_MARQUEE_USER_TEXT", engine::EscapeTags(draw.user_name));
    } else if (part.starts_with("FOOTBALLER_TEXT")) {
        const std::string footballer = TextOf("GACHA_MARQUEE_FOOTBALLER_TEXT", draw.star_num, NameOf(draw));
        message.message = ColorTypeExtensions::GetColorTag(footballer, ColorType::Common_Title);
    }
    const std::size_t colon = part.find(':');
    if (colon != part.npos) message.sizeDeltaX = std::atoi(part.c_str() + colon + 1);
    return message;
}

}  // namespace

void StartFooterMove(const List<Draw>& draws) {
    if (draws.empty()) return;
    const std::vector<std::string> parts = MessageParts();
    std::vector<FooterMessage> messages;
    std::vector<std::string> lines;  // the same messages, each as a single string
    for (const auto& draw : draws) {
        if (!draw) continue;
        std::string line;
        for (const std::string& part : parts) {
            const FooterMessage message = CreatePart(part, *draw);
            if (message.message) line += (line.empty() ? "" : "  ") + *message.message;
            messages.push_back(message);
        }
        if (!line.empty()) lines.push_back(line);
    }
    CommonHeaderController::Instance()->SetupGachaFooterMessage(messages);
    GameManager::Instance()->MarqueeTextList = lines;
}

}  // namespace game
