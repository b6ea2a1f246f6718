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
struct Row {
    std::string key, picture, sign, icon, scene;
    std::int64_t since = 0;  // publication date, in seconds since 1970
    std::int64_t until = 0;  // end of the event that the news item announces; 0: no end
    bool isPoster = false;
};

class NewsPages {
public:
    NewsPages(const World& world, const NewsPage& request, std::int64_t now)
        : request(request), now(now), calendar(world.Calendar(now)) {
        ReadRows();
    }

    std::string Make() {
        std::string page = ReadNewsFile(request.item.empty() ? "news.html" : "news-item.html");
        auto row = std::ranges::find(rows, request.item, &Row::key);
        if (!request.item.empty() && row == rows.end()) return "";
        auto findText = [&](std::string_view name) -> std::optional<std::string> {
            if (name == "PAGE") return page;
            if (name == "POSTERS") return MakeRows(true);
            if (name == "ROWS") return MakeRows(false);
            if (name == "LANGUAGE") return std::string(LanguageOf(request.languageId).code);
            if (name == "LETTERS") return LanguageOf(request.languageId).isLatin ? "latin" : "cjk";
            return row == rows.end() ? CommonText(name) : TextOf(*row, name);
        };
        return FillPage(ReadNewsFile("frame.html"), findText);
    }

private:
    // Reads the news items, except those with a future date.
    void ReadRows() {
        auto file = engine::ContentNode::Parse(ReadNewsFile("news.json"), "news.json");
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

    std::string MakeRows(bool posters) const {
        std::string frame = ReadNewsFile(posters ? "news-poster.html" : "news-row.html"), all;
        for (const Row& row : rows)
            if (row.isPoster == posters)
                all += FillPage(frame, [&](std::string_view name) { return TextOf(row, name); });
        return all;
    }

    std::optional<std::string> TextOf(const Row& row, std::string_view name) const {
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
        if (name == "BUTTON") return request.isLoggedIn ? ReadNewsFile("news-button.html") : "";
        if (name == "LINK") return "news.html?item=" + row.key + request.query;
        return CommonText(name);
    }

    std::optional<std::string> CommonText(std::string_view name) const {
        if (name == "WEB") return request.webFiles;
        if (name == "SEASON") return std::to_string(calendar.Season());
        if (name == "SEASON_END") return Date(calendar.StartOf(SequencePhase::SeasonResult));
        if (name == "CUP_START") return Date(calendar.StartOf(SequencePhase::TournamentMatch));
        if (name == "FOOTBALLER") return "{" + FootballerOfTheWeek() + "}";
        std::string key(name);
        if (game::TextDatabase::TryGet(key)) return AsParagraphs(Translate(request.languageId, key));
        std::string value = game::ConfigDatabase::GetConfig<std::string>(key);
        return value.empty() ? std::nullopt : std::optional(value);
    }

    static std::string FootballerOfTheWeek() {
        auto footballer = game::FootballerDatabase::Get(FeaturedFootballerOf(2));
        return std::string(game::FootballerPersonDatabase::Get(footballer.PersonId).NameShortTk);
    }

    std::string Date(std::int64_t time) const {
        return DateTime::FromUnix(time).ToString(Translate(request.languageId, "COMMON_DATE_YMD"));
    }

    const NewsPage& request;
    std::int64_t now;
    SeasonCalendar calendar;
    std::vector<Row> rows;
};

}  // namespace

std::string MakeNewsPage(const World& world, const NewsPage& request, std::int64_t now) {
    return NewsPages(world, request, now).Make();
}

}  // namespace sample
