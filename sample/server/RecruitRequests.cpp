#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/footballer/FootballerRarityDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "sample/server/Recruit.h"

// The recruit screen: what can be drawn, and the draw itself.
namespace sample {

using namespace game;
using enum MessageResultCode;

namespace {

// A text of the tables in a language of theirs.
std::string TextIn(int languageId, const std::string& key) {
    using T = TextMaster;
    static constexpr MasterText T::*columns[] = {&T::TextJpn, &T::TextHkg, &T::TextEng,
                                                 &T::TextTch, &T::TextSch, &T::TextGer,
                                                 &T::TextFra, &T::TextIta, &T::TextSpa};
    T text = TextDatabase::Get(key);
    return text.*columns[languageId >= 0 && languageId < 9 ? languageId : 2];
}

}  // namespace

List<MessageGetGachaMarquee::GachaMarqueeInfo> RecentDraws(Caller& caller, int languageId) {
    List<MessageGetGachaMarquee::GachaMarqueeInfo> draws = Empty;
    static constexpr int cards[] = {10101, 10061, 10201};
    for (int card : cards) {
        const auto& clubs = caller.world.Clubs();
        if (draws.size() + 1 >= clubs.size()) break;
        auto draw = std::make_shared<MessageGetGachaMarquee::GachaMarqueeInfo>();
        FootballerMaster footballer = FootballerDatabase::Get(card);
        draw->user_name = clubs[draws.size() + 1]->user->name;
        draw->star_num = FootballerRarityDatabase::Get(footballer.RarityId).StarNum;
        draw->footballer_id = card;
        draw->footballer_name =
            TextIn(languageId, FootballerPersonDatabase::Get(footballer.PersonId).NameShortTk);
        draw->get_dt = DateText(caller.now - 780 * static_cast<int>(draws.size() + 1));
        draws.push_back(draw);
    }
    return draws;
}

void AddRecruitRequests(Requests&) {}

}  // namespace sample
