// Builds the web pages that the sample world's asset host serves, in all languages:
//   build_pages PAGES TEXTS TABLES RESULT
//
// PAGES: folder of the page templates. It also contains frame.html, which surrounds every page, the folder
// "texts" with strings that only the pages use, and the folder "news", which is only checked.
// TEXTS: folder of the game's localized strings.
// TABLES: folder of m_config.json. Pages can contain its values.
// RESULT: output folder. It contains a folder for each language, for example "text_eng/help.html".
#include <cstdio>
#include <map>
#include <regex>

#include "content/tools/Files.h"
#include "engine/core/ContentNode.h"
#include "sample/server/PageText.h"
#include "sample/tools/Table.h"
#include "sample/tools/Translations.h"

namespace {

namespace fs = std::filesystem;
using content::ReadText;
using engine::ContentNode;

// The translations of each string, in the order of sample::pageLanguages.
using Texts = std::map<std::string, std::vector<ContentNode>, std::less<>>;
using Config = std::map<std::string, std::string, std::less<>>;

// Reads the localized strings from all JSON files in a folder.
void AddTexts(const fs::path& folder, Texts& texts) {
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() != ".json") continue;
        const ContentNode file = ContentNode::Parse(ReadText(entry.path()), entry.path().string());
        for (const auto& [key, node] : file.Object()) texts[key] = sample::ExpandTexts(node);
    }
}

Config ReadConfig(const fs::path& path) {
    enum Column { Id, ConfigKey, Value };
    Config config;
    const ContentNode file = ContentNode::Parse(ReadText(path), path.string());
    for (const ContentNode& row : file.At("rows").List()) {
        const auto& cells = row.List();
        config[cells[ConfigKey].Text()] = cells[Value].Text();
    }
    return config;
}

// Throws an exception if a page shows an image that doesn't exist.
void CheckImages(const fs::path& file, const std::string& page, const fs::path& resultFolder) {
    const std::regex imageTag(R"re(src="\{WEB\}/([^"{]+)")re");
    for (std::sregex_iterator tag(page.begin(), page.end(), imageTag), end; tag != end; ++tag) {
        const std::string image = (*tag)[1].str();
        if (!fs::exists(resultFolder / image))
            throw std::runtime_error(file.string() + ": there is no " + image);
    }
}

// Throws an exception if a news item lacks a text or an image. The game server couldn't create the page with
// all news.
void CheckNews(const fs::path& file, const Texts& texts, const fs::path& resultFolder) {
    const sample::Table news = sample::ReadTable(file);
    for (const auto& row : news.rows) {
        const ContentNode &key = row[news.IndexOf("Key")], &sign = row[news.IndexOf("Sign")];
        const std::string prefix = "NEWS_" + key.Text();
        for (const std::string& name : {prefix + "_TITLE", prefix + "_SHORT", prefix + "_TEXT", sign.text})
            if (!name.empty() && !texts.contains(name)) key.FailExpecting("a text for " + name);
        for (const char* column : {"Picture", "Icon"}) {
            const std::string image = "pictures/" + row[news.IndexOf(column)].Text() + ".png";
            if (!fs::exists(resultFolder / image)) key.FailExpecting("an image: there is no " + image);
        }
    }
}

// Returns a page in the language with the given index in sample::pageLanguages.
std::string BuildPage(const std::string& frame, const std::string& page, const Texts& texts,
                      const Config& config, std::size_t languageIndex) {
    const sample::PageLanguage& language = sample::pageLanguages[languageIndex];
    auto findText = [&](std::string_view name) -> std::optional<std::string> {
        if (name == "PAGE") return page;
        if (name == "WEB") return "..";
        if (name == "LANGUAGE") return std::string(language.code);
        if (name == "LETTERS") return language.isLatin ? "latin" : "cjk";
        if (auto text = texts.find(name); text != texts.end())
            return sample::AsParagraphs(text->second[languageIndex].Text());
        if (auto setting = config.find(name); setting != config.end()) return setting->second;
        return std::nullopt;
    };
    return sample::FillPage(frame, findText);
}

void BuildPages(const fs::path& pages, const Texts& texts, const Config& config,
                const fs::path& resultFolder) {
    const std::string frame = ReadText(pages / "frame.html");
    for (const auto& entry : fs::directory_iterator(pages)) {
        const fs::path& file = entry.path();
        if (file.extension() != ".html" || file.stem() == "frame") continue;
        const std::string page = ReadText(file);
        CheckImages(file, page, resultFolder);
        for (std::size_t i = 0; i < std::size(sample::pageLanguages); ++i)
            content::WriteText(resultFolder / sample::pageLanguages[i].key / file.filename(),
                               BuildPage(frame, page, texts, config, i));
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 5) {
        std::fprintf(stderr, "build_pages PAGES TEXTS TABLES RESULT\n");
        return 2;
    }
    try {
        const fs::path pages = arguments[1];
        Texts texts;
        AddTexts(arguments[2], texts);
        CheckNews(pages / "news/news.json", texts, arguments[4]);
        AddTexts(pages / "texts", texts);
        BuildPages(pages, texts, ReadConfig(fs::path(arguments[3]) / "m_config.json"), arguments[4]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build_pages: %s\n", error.what());
        return 1;
    }
}
