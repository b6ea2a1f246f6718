// Builds the web pages that the sample world's asset host serves, in all languages:
//   build_pages PAGES TEXTS TABLES RESULT
//
// PAGES: folder of the page templates. It also contains frame.html, which surrounds every page, and the
// folder "texts" with strings that only the pages use.
// TEXTS: folder of the game's localized strings.
// TABLES: folder of m_config.json. Pages can contain its values.
// RESULT: output folder. It contains a folder for each language, for example "text_eng/help.html".
#include <cstdio>
#include <map>
#include <regex>

#include "content/tools/Files.h"
#include "engine/core/ContentNode.h"
#include "sample/server/PageText.h"

namespace {

namespace fs = std::filesystem;
using content::ReadText;
using engine::ContentNode;

using Texts = std::map<std::string, std::vector<std::string>, std::less<>>;

// Reads the localized strings from all JSON files in a folder. Each of them is a single string for all
// languages, a list of nine strings, or a list of four strings: Japanese, Traditional Chinese, Simplified
// Chinese, and all other languages.
void AddTexts(const fs::path& folder, Texts& texts) {
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() != ".json") continue;
        ContentNode file = ContentNode::Parse(ReadText(entry.path()), entry.path().string());
        for (const auto& [key, value] : file.Object()) {
            std::vector<std::string> translations;
            if (value.Is(ContentNode::Kind::Text))
                translations.assign(9, value.Text());
            else
                for (const ContentNode& text : value.List()) translations.push_back(text.Text());
            if (translations.size() == 4)
                translations = {translations[0], translations[1], translations[3],
                                translations[1], translations[2], translations[3],
                                translations[3], translations[3], translations[3]};
            if (translations.size() != 9) value.FailExpecting("a text, or a list of four or nine texts");
            texts[key] = std::move(translations);
        }
    }
}

std::map<std::string, std::string, std::less<>> ReadConfig(const fs::path& path) {
    std::map<std::string, std::string, std::less<>> values;
    ContentNode file = ContentNode::Parse(ReadText(path), path.string());
    for (const ContentNode& row : file.At("rows").List()) values[row.List()[1].Text()] = row.List()[2].Text();
    return values;
}

// Throws an exception if a page shows an image that doesn't exist.
void CheckImages(const fs::path& file, const std::string& page, const fs::path& result) {
    const std::regex imageTag(R"re(src="\{WEB\}/([^"{]+)")re");
    for (std::sregex_iterator it(page.begin(), page.end(), imageTag), end; it != end; ++it)
        if (!fs::exists(result / (*it)[1].str()))
            throw std::runtime_error(file.string() + ": there is no " + (*it)[1].str());
}

void BuildPages(const fs::path& pages, const Texts& texts,
                const std::map<std::string, std::string, std::less<>>& config, const fs::path& result) {
    const std::string frame = ReadText(pages / "frame.html");
    for (const auto& entry : fs::directory_iterator(pages)) {
        if (entry.path().extension() != ".html" || entry.path().stem() == "frame") continue;
        const std::string page = ReadText(entry.path());
        CheckImages(entry.path(), page, result);
        for (std::size_t i = 0; i < std::size(sample::pageLanguages); ++i) {
            const sample::PageLanguage& language = sample::pageLanguages[i];
            auto findText = [&](std::string_view name) -> std::optional<std::string> {
                if (name == "PAGE") return page;
                if (name == "WEB") return "..";
                if (name == "LANGUAGE") return std::string(language.code);
                if (name == "LETTERS") return language.isLatin ? "latin" : "cjk";
                if (auto text = texts.find(name); text != texts.end())
                    return sample::AsParagraphs(text->second[i]);
                if (auto value = config.find(name); value != config.end()) return value->second;
                return std::nullopt;
            };
            content::WriteText(result / language.key / entry.path().filename(),
                               sample::FillPage(frame, findText));
        }
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 5) {
        std::fprintf(stderr, "build_pages PAGES TEXTS TABLES RESULT\n");
        return 2;
    }
    try {
        fs::path pages = arguments[1];
        Texts texts;
        AddTexts(arguments[2], texts);
        AddTexts(pages / "texts", texts);
        BuildPages(pages, texts, ReadConfig(fs::path(arguments[3]) / "m_config.json"), arguments[4]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build_pages: %s\n", error.what());
        return 1;
    }
}
