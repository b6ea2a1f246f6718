#include "sample/server/News.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/ContentNode.h"
#include "engine/storage/File.h"
#include "game/core/DateTime.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerPersonDatabase.h"
#include "game/masterdata/text/TextDatabase.h"
#include "sample/server/Recruit.h"
#include "sample/server/Texts.h"
#include "sample/server/World.h"

namespace sample {
namespace {

using game::DateTime;
using game::SequencePhase;

std::string ReadNewsFile(const std::string& name) {
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sample/news";
    auto bytes = engine::ReadFile(folder / name);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "";
}

// A news item from news.json.
struct NewsItem {
    enum class Style { Row, Poster };

    std::string key, picture, sign, icon, scene;
    std::int64_t since = 0;  // publication date, in seconds since 1970
    std::int64_t until = 0;  // end of the event that the item announces; 0: no event
    Style style = Style::Row;
};

class NewsPageBuilder {
public:
    NewsPageBuilder(const World& world, const NewsRequest& request, std::int64_t now)
        : request(request), now(now), calendar(world.Calendar(now)) {
        ReadItems();
    }

    std::string Build() const {
        if (request.itemKey.empty())
            return BuildPage("news.html", [&](std::string_view name) { return ListText(name); });

        const auto item = std::ranges::find(newsItems, request.itemKey, &NewsItem::key);
        if (item == newsItems.end()) return "";
        return BuildPage("news-item.html", [&](std::string_view name) { return TextOf(*item, name); });
    }

private:
    // Returns a page with the frame that surrounds all pages. `findText` returns the texts for the
    // placeholders in its template file.
    std::string BuildPage(const std::string& templateFile, const FindText& findText) const {
        const PageLanguage& language = LanguageOf(request.languageId);
        return FillPage(ReadNewsFile("frame.html"), [&](std::string_view name) -> std::optional<std::string> {
            if (name == "PAGE") return ReadNewsFile(templateFile);
            if (name == "LANGUAGE") return std::string(language.code);
            if (name == "LETTERS") return language.isLatin ? "latin" : "cjk";
            return findText(name);
        });
    }

    // Reads the news items, except those with a future date.
    void ReadItems() {
        enum Column { Key, Picture, Sign, Icon, Scene, Since, Until, Poster };
        const auto file = engine::ContentNode::Parse(ReadNewsFile("news.json"), "news.json");
        for (const auto& row : file.Find("rows")->List()) {
            const auto& cells = row.List();
            auto text = [&](Column column) {
                return cells[column].Is(engine::ContentNode::Kind::Null) ? "" : cells[column].Text();
            };
            const bool isPoster = cells[Poster].Integer() == 1;
            const NewsItem item{.key = text(Key),
                                .picture = text(Picture),
                                .sign = text(Sign),
                                .icon = text(Icon),
                                .scene = text(Scene),
                                .since = PublicationDate(text(Since)),
                                .until = text(Until) == "week" ? EndOfWeek(now) : 0,
                                .style = isPoster ? NewsItem::Style::Poster : NewsItem::Style::Row};
            if (item.since <= now) newsItems.push_back(item);
        }
        std::ranges::stable_sort(newsItems, std::greater(), &NewsItem::since);
    }

    // Returns the date for a value of the column Since.
    std::int64_t PublicationDate(const std::string& since) const {
        if (since == "season") return calendar.StartOf(SequencePhase::SeasonStart);
        if (since == "league") return calendar.StartOf(SequencePhase::GroupLeagueMatch);
        if (since == "cup") return calendar.StartOf(SequencePhase::TournamentInit);
        return since == "week" ? StartOfWeek(now) : now;
    }

    // Returns the HTML of all news items with the same style, based on a template file.
    std::string MakeList(NewsItem::Style style, const std::string& templateFile) const {
        const std::string itemTemplate = ReadNewsFile(templateFile);
        std::string list;
        for (const NewsItem& item : newsItems)
            if (item.style == style)
                list += FillPage(itemTemplate, [&](std::string_view name) { return TextOf(item, name); });
        return list;
    }

    // Returns the text for a placeholder on the page that lists all news items.
    std::optional<std::string> ListText(std::string_view name) const {
        if (name == "POSTERS") return MakeList(NewsItem::Style::Poster, "news-poster.html");
        if (name == "ROWS") return MakeList(NewsItem::Style::Row, "news-row.html");
        return CommonText(name);
    }

    // Returns the text for a placeholder on a news item's page, or in its entry in the list.
    std::optional<std::string> TextOf(const NewsItem& item, std::string_view name) const {
        if (name == "TITLE") return "{NEWS_" + item.key + "_TITLE}";
        if (name == "SHORT") return "{NEWS_" + item.key + "_SHORT}";
        if (name == "TEXT") return "{NEWS_" + item.key + "_TEXT}";
        if (name == "PICTURE") return item.picture;
        if (name == "ICON") return item.icon;
        if (name == "SCENE") return item.scene;
        if (name == "SIGN") return item.sign.empty() ? "" : "{" + item.sign + "}";
        if (name == "DATE") return FormatDay(item.since);
        if (name == "UNTIL") return FormatDay(item.until);
        if (name == "UNTIL_LINE") return item.until ? " · {NEWS_UNTIL}" : "";
        if (name == "BUTTON") return request.isLoggedIn ? ReadNewsFile("news-button.html") : "";
        if (name == "LINK") return "news.html?item=" + item.key + request.query;
        return CommonText(name);
    }

    // Returns the text for a placeholder that can occur on all pages.
    std::optional<std::string> CommonText(std::string_view name) const {
        if (name == "WEB") return request.webFiles;
        if (name == "SEASON") return std::to_string(calendar.Season());
        if (name == "SEASON_END") return FormatDay(calendar.StartOf(SequencePhase::SeasonResult));
        if (name == "CUP_START") return FormatDay(calendar.StartOf(SequencePhase::TournamentMatch));
        if (name == "FOOTBALLER") return "{" + KeyOfWeeklyFootballer() + "}";

        // All other names are keys of localized strings or of settings in m_config.
        const std::string key(name);
        if (game::TextDatabase::TryGet(key)) return AsParagraphs(Translate(request.languageId, key));
        const std::string setting = game::ConfigDatabase::GetConfig<std::string>(key);
        return setting.empty() ? std::nullopt : std::optional(setting);
    }

    // Returns the text key for the name of the footballer who is featured this week.
    static std::string KeyOfWeeklyFootballer() {
        constexpr int weeklyCampaign = 2;
        const auto footballer = game::FootballerDatabase::Get(FeaturedFootballerOf(weeklyCampaign));
        return std::string(game::FootballerPersonDatabase::Get(footballer.PersonId).NameShortTk);
    }

    // Formats the day of a time in the way that is usual in the requested language. Uses the player's time
    // zone, which is also that of this machine. In UTC, today's news could have tomorrow's date.
    std::string FormatDay(std::int64_t time) const {
        const std::string format = Translate(request.languageId, "COMMON_DATE_YMD");
        return DateTime::FromUnix(time).ToLocalTime().ToString(format);
    }

    const NewsRequest& request;
    std::int64_t now;
    SeasonCalendar calendar;
    std::vector<NewsItem> newsItems;
};

}  // namespace

std::string MakeNewsPage(const World& world, const NewsRequest& request, std::int64_t now) {
    return NewsPageBuilder(world, request, now).Build();
}

}  // namespace sample
