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

std::string FileOfNews(const std::string& name) {
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sample/news";
    auto bytes = engine::ReadFile(folder / name);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "";
}

struct Row {
    std::string key, picture, sign, icon, scene;
    std::int64_t since = 0, until = 0;  // 0: no end
    bool isPoster = false;
};

class NewsPages {
public:
    NewsPages(const World& world, const NewsPage& wanted, std::int64_t now)
        : wanted(wanted), now(now), calendar(world.Calendar(now)) {
        ReadRows();
    }

    std::string Make() {
        std::string page = FileOfNews(wanted.item.empty() ? "news.html" : "news-item.html");
        auto row = std::ranges::find(rows, wanted.item, &Row::key);
        if (!wanted.item.empty() && row == rows.end()) return "";
        auto words = [&](std::string_view name) -> std::optional<std::string> {
            if (name == "PAGE") return page;
            if (name == "POSTERS") return All(true);
            if (name == "ROWS") return All(false);
            if (name == "LANGUAGE") return std::string(LanguageOf(wanted.languageId).code);
            if (name == "LETTERS") return LanguageOf(wanted.languageId).isLatin ? "latin" : "cjk";
            return row == rows.end() ? Common(name) : Of(*row, name);
        };
        return FillPage(FileOfNews("frame.html"), words);
    }

private:
    // Reads the news items, except those whose start is in the future.
    void ReadRows() {
        auto file = engine::ContentNode::Parse(FileOfNews("news.json"), "news.json");
        for (const auto& node : file.Find("rows")->List()) {
            const auto& cells = node.List();
            auto text = [&](int i) {
                return cells[i].Is(engine::ContentNode::Kind::Null) ? "" : cells[i].Text();
            };
            Row row{text(0), text(1),          text(2), text(3),
                    text(4), StartOf(text(5)), 0,       cells[7].Integer() == 1};
            if (row.since <= now) rows.push_back(row);
        }
        std::ranges::stable_sort(rows, std::greater(), &Row::since);
    }

    std::int64_t StartOf(const std::string& name) const {
        if (name == "season") return calendar.StartOf(SequencePhase::SeasonStart);
        if (name == "league") return calendar.StartOf(SequencePhase::GroupLeagueMatch);
        if (name == "cup") return calendar.StartOf(SequencePhase::TournamentInit);
        return name == "week" ? StartOfWeek(now) : now;
    }

    std::string All(bool posters) const {
        std::string frame = FileOfNews(posters ? "news-poster.html" : "news-row.html"), all;
        for (const Row& row : rows)
            if (row.isPoster == posters)
                all += FillPage(frame, [&](std::string_view name) { return Of(row, name); });
        return all;
    }

    std::optional<std::string> Of(const Row& row, std::string_view name) const {
        if (name == "TITLE") return "{NEWS_" + row.key + "_TITLE}";
        if (name == "SHORT") return "{NEWS_" + row.key + "_SHORT}";
        if (name == "TEXT") return "{NEWS_" + row.key + "_TEXT}";
        if (name == "PICTURE") return row.picture;
        if (name == "ICON") return row.icon;
        if (name == "SCENE") return row.scene;
        if (name == "SIGN") return row.sign.empty() ? "" : "{" + row.sign + "}";
        if (name == "DATE") return Date(row.since);
        if (name == "UNTIL") return Date(row.until);
        if (name == "UNTIL_LINE") return row.until ? " · {NEWS_UNTIL}" : "";
        if (name == "BUTTON") return wanted.isLoggedIn ? FileOfNews("news-button.html") : "";
        if (name == "LINK") return "news.html?item=" + row.key + wanted.query;
        return Common(name);
    }

    std::optional<std::string> Common(std::string_view name) const {
        if (name == "WEB") return wanted.webFiles;
        if (name == "SEASON") return std::to_string(calendar.Season());
        if (name == "SEASON_END") return Date(calendar.StartOf(SequencePhase::SeasonResult));
        if (name == "CUP_START") return Date(calendar.StartOf(SequencePhase::TournamentMatch));
        if (name == "FOOTBALLER") return "{" + FootballerOfTheWeek() + "}";
        std::string key(name);
        if (game::TextDatabase::TryGet(key)) return AsParagraphs(Translate(wanted.languageId, key));
        std::string value = game::ConfigDatabase::GetConfig<std::string>(key);
        return value.empty() ? std::nullopt : std::optional(value);
    }

    static std::string FootballerOfTheWeek() {
        auto footballer = game::FootballerDatabase::Get(FeaturedFootballerOf(2));
        return std::string(game::FootballerPersonDatabase::Get(footballer.PersonId).NameShortTk);
    }

    std::string Date(std::int64_t time) const {
        return DateTime::FromUnix(time).ToString(Translate(wanted.languageId, "COMMON_DATE_YMD"));
    }

    const NewsPage& wanted;
    std::int64_t now;
    SeasonCalendar calendar;
    std::vector<Row> rows;
};

}  // namespace

std::string MakeNewsPage(const World& world, const NewsPage& wanted, std::int64_t now) {
    return NewsPages(world, wanted, now).Make();
}

}  // namespace sample
