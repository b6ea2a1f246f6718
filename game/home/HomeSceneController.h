#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/competitions/HomeMatchPanel.h"
#include "game/competitions/challenge/ChallengeHeader.h"
#include "game/home/HomeFootballerController.h"
#include "game/home/PageScrollRect.h"
#include "game/net/ChampionshipSeasons.h"
#include "game/net/ProfileMessages.h"
#include "game/net/club/ChallengeTeams.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/ui/screens/SceneBase.h"
#include "game/ui/widgets/CountBadge.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

struct ChallengeMatchMaster;
struct ChampionshipNextMatch;

// The home screen: the club's next matches, banners, and buttons that lead to all other screens. The matches
// and the banners are loaded after the screen has become visible. After a login, the news, the login bonus
// and other notices open one after another.
class HomeSceneController : public SceneBase {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    using HomeInfo = MessageGetHomeInfo::MessageReceiveData;
    using HomeBannerData = MessageGetHomeInfo::HomeBannerInfo;

    enum class ExpirationType { Championship, Challenge, EventMatch };  // the tabs, one per type of match
    enum class ChampionshipState { InPreparation, AlReady, NotJoin };
    enum class BannerType {
        Non = 0,
        Gacha = 1,
        Shop = 2,
        Challenge = 3,
        ChampionShip = 4,
        Event = 5,
        Training = 6,
        Friend = 7,
        Exchange = 8,
        Mission = 9,
        EventShopCoin = 1001,
        EventShopItem = 1002,
        Notice = 1003,
        WebView = 2001
    };
    enum class ButtonTypeInHomeScene {
        PresentList = 1,
        Mail,
        Challenge,
        Championship,
        Events,
        Scout,
        Friends,
        Exchange,
        ChallengeSquad,
        ChampionshipSquad,
        ChampionshipStandings
    };

    engine::Routine OnStart() override;
    engine::Routine OnEntranceDirection() override;

    void OnButton(int destination);
    void OnCategoryChanged(engine::Ptr<SwitchSet> switchSet);

private:
    // Startup, including the dialogs after a login. Functions that return a bool return false if a request
    // has failed.
    engine::Task<bool> FetchClub();
    engine::Task<bool> UpdateBadges();  // updates the notification badges on the buttons
    engine::Task<bool> GetHomeInfoList();
    engine::Task<bool> ShowNotices();
    engine::Routine ShowLoginBonus();
    engine::Task<bool> SetupChampionshipResult();

    // Tabs for the next championship, challenge and event match
    engine::Routine StartEnter(ExpirationType oldTab, ExpirationType newTab);
    void ShowMatchButtons();

    engine::Routine SetAndGoChallengeSquadScene();

    // Panel with the next championship match
    engine::Routine GetSeasonList();
    engine::Task<bool> LoadNextMatch();
    void UpdateChampionshipState(bool hasMatch);
    bool HasRequiredLevelToJoin() const;
    void ShowMatchPanel(const std::string& kickOff);
    engine::Routine ShowNextMatch(std::shared_ptr<ChampionshipNextMatch> match);
    void ShowInvitation();
    engine::Routine JoinTournament();  // enters the club in the championship, if the player agrees

    // Panel with the next challenge match
    void ShowChallenge();
    void ShowChallengeMissions(const ChallengeMatchMaster& match);
    void ShowChallengeClubs(const ChallengeMatchMaster& match, int opponentPower);

    // Banners for campaigns and news
    engine::Routine LoadBanner(List<HomeBannerData> banners);
    void OnBanner(const HomeBannerData& banner);

    ObjectPtr LeftBlock, RightBlock;
    engine::SpriteRef Background;
    // The upper and lower panels of each tab, indexed by ExpirationType.
    std::vector<ObjectPtr> MatchViewBlockList, MatchViewBlockListUnder;
    ExpirationType currentTab = ExpirationType::Championship;

    engine::Ptr<HomeMatchPanel> ChampionshipPanel, ChallengePanel;
    engine::Ptr<ChampionshipBadgeImageHelper> ChampionShipBadge;
    ObjectPtr StandingsButton, ChampionshipSquadButton, ChallengeSquadButton;
    ObjectPtr ChallengeStateView;
    engine::Ptr<engine::Text> ChallengeActionPointText;
    engine::Ptr<ChallengeHeader> ChallengeDifficulty;
    std::vector<engine::Ptr<engine::Image>> ChallengeMissionImages;
    // Icons for a mission of the next challenge match, indexed by the mission's state. 0: not achieved yet,
    // 1 and above: achieved.
    std::vector<engine::SpriteRef> ChallengeMissionSprites;

    engine::Ptr<HomeFootballerController> CaptainFootballerController;
    engine::Ptr<PageScrollRect> PageScroller;
    engine::Ptr<CountBadge> PresentBadge, FriendBadge, ExchangeBadge;
    std::vector<engine::Ptr<TutorialAttention>> TutorialAnchors;

    ChampionshipState championshipState = ChampionshipState::InPreparation;
    std::shared_ptr<ChampionshipSeason> season;
    std::shared_ptr<ChampionshipUser> entry;  // null if the club doesn't take part in the season
    bool isNewcomer = false;                  // true until the club has played its first championship match
    std::string NextChampionshipMatchTime;    // kick-off in server time; empty if no match is scheduled
    std::shared_ptr<HomeInfo> homeInfo;
    std::shared_ptr<UserChallengeMatch> NextChallengeMatchInfo;

    BOOST_DESCRIBE_CLASS(HomeSceneController, (SceneBase), (OnButton, OnCategoryChanged), (),
                         (LeftBlock, RightBlock, Background, MatchViewBlockList, MatchViewBlockListUnder,
                          ChampionshipPanel, ChallengePanel, ChampionShipBadge, StandingsButton,
                          ChampionshipSquadButton, ChallengeSquadButton, ChallengeStateView,
                          ChallengeActionPointText, ChallengeDifficulty, ChallengeMissionImages,
                          ChallengeMissionSprites, CaptainFootballerController, PageScroller, PresentBadge,
                          FriendBadge, ExchangeBadge, TutorialAnchors))
};

}  // namespace game
