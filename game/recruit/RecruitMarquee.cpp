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

// Returns the footballer's name. If he is missing from the client's master table, returns the name in the
// server's reply.
std::string NameOf(const Draw& draw) {
    const FootballerMaster card =
        draw.footballer_id > 0 ? FootballerDatabase::Get(draw.footballer_id) : FootballerMaster();
    return card.Id ? FootballerDatabaseExtension::GetVisibleName(card, false)
                   : engine::EscapeTags(draw.footballer_name);
}

}  // namespace

// The string GACHA_MARQUEE_MESSAGE_FORMAT lists the parts of a message, each followed by the width of the gap
// after it in reference pixels. For example, "DATE_TEXT:26;USER_TEXT:14;FOOTBALLER_TEXT:90".
void StartFooterMove(const List<Draw>& draws) {
    constexpr const char* key = "GACHA_MARQUEE_MESSAGE_FORMAT";
    const std::string format = TextManager::Instance().IsKeyCheck(key) ? TextOf(key) : "";
    std::vector<CommonHeaderController::FooterMessage> messages;
    std::vector<std::string> lines;
    for (const auto& draw : draws) {
        std::string line;
        for (std::size_t start = 0; draw && start < format.size();) {
            std::size_t end = std::min(format.find(';', start), format.size());
            std::string part = format.substr(start, end - start);
            start = end + 1;
            CommonHeaderController::FooterMessage message;
            if (part.starts_with("DATE_TEXT"))
                message.message = MenuUtility::GetDateText(draw->get_dt);
            else if (part.starts_with("USER_TEXT"))
                message.message = TextOf("GACHA_MARQUEE_USER_TEXT", engine::EscapeTags(draw->user_name));
            else if (part.starts_with("FOOTBALLER_TEXT"))
                message.message = ColorTypeExtensions::GetColorTag(
                    TextOf("GACHA_MARQUEE_FOOTBALLER_TEXT", draw->star_num, NameOf(*draw)),
                    ColorType::Common_Title);
            if (std::size_t colon = part.find(':'); colon != part.npos)
                message.sizeDeltaX = std::atoi(part.c_str() + colon + 1);
            if (message.message) line += (line.empty() ? "" : "  ") + *message.message;
            messages.push_back(message);
        }
        if (!line.empty()) lines.push_back(line);
    }
    if (draws.empty()) return;
    CommonHeaderController::Instance()->SetupGachaFooterMessage(messages);
    GameManager::Instance()->MarqueeTextList = lines;
}

}  // namespace game
