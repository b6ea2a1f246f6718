#include "content/tools/Art.h"

#include <SDL_image.h>
#include <unistd.h>

#include <algorithm>
#include <boost/json.hpp>
#include <cmath>
#include <memory>
#include <set>
#include <sstream>
#include <stdexcept>

#include "content/tools/Packing.h"
#include "content/tools/ReadJson.h"
#include "content/tools/Run.h"
#include "engine/resources/PackedBitmap.h"

namespace content {
namespace {

namespace fs = std::filesystem;
namespace json = boost::json;

constexpr int MaxAtlasSize = 4096;  // maximum texture size of many mobile GPUs
// Width of the padding around each sprite in an atlas, in pixels. The padding repeats the sprite's edge
// pixels, so texture filtering doesn't blend in neighbouring sprites.
constexpr int SpritePadding = 2;
constexpr float AtlasDensity = 2, ImageDensity = 1.5f;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface LoadImage(const fs::path& file) {
    Surface loaded(IMG_Load(file.c_str()), SDL_FreeSurface);
    if (!loaded) throw std::runtime_error(file.string() + ": not a valid image");
    return Surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
}

// Returns the RGBA pixels of an image, with colours multiplied by their opacity.
std::vector<std::uint8_t> PremultipliedPixels(const SDL_Surface& image) {
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < image.h; ++y) {
        const Uint8* row = static_cast<const Uint8*>(image.pixels) + y * image.pitch;
        for (const Uint8* pixel = row; pixel < row + image.w * 4; pixel += 4) {
            const Uint8 opacity = pixel[3];
            for (int colour = 0; colour < 3; ++colour)
                pixels.push_back((pixel[colour] * opacity + 127) / 255);
            pixels.push_back(opacity);
        }
    }
    return pixels;
}

// Writes a PNG file if the file name ends in ".png", otherwise a packed bitmap.
void SaveImage(SDL_Surface& image, const fs::path& file) {
    fs::create_directories(file.parent_path());
    if (file.extension() == ".png") {
        if (IMG_SavePNG(&image, file.c_str()) != 0)
            throw std::runtime_error(file.string() + ": can't write the image");
    } else {
        const auto packed = engine::PackedBitmap::Pack(image.w, image.h, PremultipliedPixels(image));
        WriteText(file, {reinterpret_cast<const char*>(packed.data()), packed.size()});
    }
}

bool Matches(std::string_view pattern, std::string_view name) {
    const bool isPrefix = pattern.ends_with('*');
    if (isPrefix) pattern.remove_suffix(1);
    return isPrefix ? name.starts_with(pattern) : name == pattern;
}

std::vector<int> BorderOf(const json::object& settings, const std::string& name) {
    const json::value* borders = settings.if_contains("borders");
    if (!borders) return {};

    for (auto& [pattern, border] : borders->as_object())
        if (Matches(pattern, name)) return json::value_to<std::vector<int>>(border);
    return {};
}

// Returns the density of a single drawing.
float DensityOf(const json::object& settings, const std::string& name, float folderDensity) {
    const json::value* densities = settings.if_contains("densities");
    if (!densities) return folderDensity;

    for (auto& [pattern, density] : densities->as_object())
        if (Matches(pattern, name)) return density.to_number<float>();
    return folderDensity;
}

std::uint64_t HashOfBorder(const std::vector<int>& border, std::uint64_t hash) {
    for (int borderWidth : border) hash = HashOf(std::to_string(borderWidth) + ",", hash);
    return hash;
}

// Maps strings to their replacements. The descending order puts longer strings before their prefixes
// ("#FFFFFF" before "#FFF"), so the longest match is replaced.
using Replacements = std::map<std::string, std::string, std::greater<>>;

// Applies all replacements in a single pass. Inserted text isn't replaced again, so two colours can be
// swapped.
std::string ApplyReplacements(const std::string& text, const Replacements& replacements) {
    std::string replacedText;
    std::size_t position = 0;
    while (position < text.size()) {
        auto isMatch = [&](const auto& pair) {
            return text.compare(position, pair.first.size(), pair.first) == 0;
        };
        const auto match = std::find_if(replacements.begin(), replacements.end(), isMatch);
        if (match == replacements.end()) {
            replacedText += text[position];
            ++position;
        } else {
            replacedText += match->second;
            position += match->first.size();
        }
    }
    return replacedText;
}

// Returns the replacements that a word under "words" stands for.
const json::object& FindWord(const json::object& settings, const std::string& word) {
    const json::value* words = settings.if_contains("words");
    const json::value* replacements = words ? words->as_object().if_contains(word) : nullptr;
    if (!replacements) throw std::runtime_error("\"" + word + "\" isn't defined under \"words\"");
    return replacements->as_object();
}

// Throws an exception if a drawing still contains a variable such as $hair, because its recipe lacks a word.
void CheckVariables(const std::string& drawing) {
    for (std::size_t start = drawing.find('$'); start != drawing.npos; start = drawing.find('$', start + 1)) {
        const std::size_t end = drawing.find_first_not_of("abcdefghijklmnopqrstuvwxyz", start + 1);
        const bool isVariable = end > start + 1;  // not a price such as $5
        if (isVariable) throw std::runtime_error("nothing replaces " + drawing.substr(start, end - start));
    }
}

// Returns the content of an SVG drawing's root element, which can be inserted into another drawing.
std::string RootContent(const std::string& drawing) {
    const std::size_t begin = drawing.find('>', drawing.find("<svg")) + 1;
    return drawing.substr(begin, drawing.rfind("</svg>") - begin);
}

// Copies a sprite into an atlas and surrounds it with padding that repeats its edge pixels.
void Paste(SDL_Surface* atlas, SDL_Surface* sprite, const Box& box) {
    auto pixelAt = [](SDL_Surface* image, int x, int y) -> Uint32& {
        Uint8* row = static_cast<Uint8*>(image->pixels) + y * image->pitch;
        return reinterpret_cast<Uint32*>(row)[x];
    };
    for (int y = -SpritePadding; y < sprite->h + SpritePadding; ++y)
        for (int x = -SpritePadding; x < sprite->w + SpritePadding; ++x) {
            const int nearestX = std::clamp(x, 0, sprite->w - 1);
            const int nearestY = std::clamp(y, 0, sprite->h - 1);
            pixelAt(atlas, box.x + SpritePadding + x, box.y + SpritePadding + y) =
                pixelAt(sprite, nearestX, nearestY);
        }
}

std::string SpriteLine(const std::string& name, const Box& box, const std::vector<int>& border,
                       float density) {
    std::ostringstream line;
    line << "    " << json::serialize(json::string(name)) << ": [" << box.x << ", " << box.y << ", "
         << box.width << ", " << box.height;
    for (int borderWidth : border) line << ", " << borderWidth * density;
    line << "]";
    return line.str();
}

std::string AtlasText(float density, const std::vector<std::string>& lines) {
    std::ostringstream text;
    text << "{\n  \"density\": " << density << ",\n  \"sprites\": {\n";
    for (std::size_t i = 0; i < lines.size(); ++i) text << lines[i] << (i + 1 < lines.size() ? ",\n" : "\n");
    text << "  }\n}\n";
    return text.str();
}

}  // namespace

Art::Art(fs::path source, fs::path cache, fs::path library)
    : source(std::move(source)), cache(std::move(cache)), library(std::move(library)) {}

void Art::Make(Manifest& output) {
    const std::vector<Folder> folders = ReadFolders();
    Render(folders);
    for (const Folder& folder : folders) {
        if (folder.path.starts_with("Atlases/")) {
            MakeAtlas(folder, output);
        } else {
            for (const Drawing& drawing : folder.drawings) MakeImage(folder, drawing, output);
        }
    }
}

std::vector<Art::Folder> Art::ReadFolders() const {
    std::set<fs::path> paths;
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        const fs::path folder = entry.path().parent_path();
        const bool isArt = entry.path().extension() == ".svg" || entry.path().filename() == "art.json";
        if (isArt && folder.filename() != "Templates") paths.insert(folder);
    }

    std::vector<Folder> folders;
    for (const fs::path& path : paths) folders.push_back(ReadFolder(path));
    return folders;
}

// Returns the settings of a folder, including those that it inherits from the folders above it.
json::object Art::ReadSettings(const fs::path& path) const {
    json::object settings = path == source ? json::object() : ReadSettings(path.parent_path());
    settings.erase("make");
    settings.erase("borders");
    if (!fs::exists(path / "art.json")) return settings;

    const json::value folderSettings = ReadJson(path / "art.json");
    for (auto& [key, value] : folderSettings.as_object()) {
        if (key == "words" && settings.contains("words")) {
            for (auto& [word, replacements] : value.as_object())
                settings["words"].as_object()[word] = replacements;
        } else {
            settings[key] = value;
        }
    }
    return settings;
}

Art::Folder Art::ReadFolder(const fs::path& path) const {
    const json::object settings = ReadSettings(path);
    Folder folder{path.lexically_relative(source).generic_string()};
    folder.density = folder.path.starts_with("Atlases/") ? AtlasDensity : ImageDensity;
    if (auto* density = settings.if_contains("density")) folder.density = density->to_number<float>();
    if (auto* packed = settings.if_contains("packed")) folder.isPacked = packed->as_bool();
    if (auto* index = settings.if_contains("index")) folder.hasIndex = index->as_bool();

    for (auto& [name, svg] : ReadDrawings(path, settings)) {
        const float density = DensityOf(settings, name, folder.density);
        std::ostringstream renderedFile;
        renderedFile << std::hex << HashOf(svg) << "@" << density << ".png";
        folder.drawings.push_back({.name = name,
                                   .svg = svg,
                                   .path = path / name,
                                   .renderedFile = cache / renderedFile.str(),
                                   .density = density,
                                   .border = BorderOf(settings, name)});
    }
    return folder;
}

// Returns the SVG texts of a folder's drawings by name, including those described under "make".
std::map<std::string, std::string> Art::ReadDrawings(const fs::path& path,
                                                     const json::object& settings) const {
    std::map<std::string, std::string> drawings;
    for (const auto& entry : fs::directory_iterator(path))
        if (entry.path().extension() == ".svg") drawings[entry.path().stem()] = ReadText(entry.path());

    const json::value* recipes = settings.if_contains("make");
    if (!recipes) return drawings;
    for (const auto& recipe : recipes->as_object()) {
        const std::string name = recipe.key();
        drawings[name] = WithErrorContext((path / "art.json").string() + ": " + name,
                                          [&] { return Compose(recipe.value().as_array(), settings); });
    }
    return drawings;
}

std::string Art::ReadLibraryDrawing(const std::string& name) const {
    for (const char* folder : {"Templates", ""}) {
        const fs::path file = library / folder / (name + ".svg");
        if (fs::exists(file)) return ReadText(file);
    }
    throw std::runtime_error(library.string() + " doesn't contain the drawing " + name);
}

// Creates a drawing as described under "make". The first element of `recipe` is the name of an existing
// drawing. Each further element contains replacements, or is a word that stands for them.
std::string Art::Compose(const json::array& recipe, const json::object& settings) const {
    Replacements drawingReplacements, textReplacements;
    auto addReplacements = [&](const json::object& replacements) {
        for (auto& [key, value] : replacements) {
            const std::string text(value.as_string());
            drawingReplacements.erase(key);
            textReplacements.erase(key);
            if (text.starts_with('@'))
                drawingReplacements[key] = RootContent(ReadLibraryDrawing(text.substr(1)));
            else
                textReplacements[key] = text;
        }
    };
    for (std::size_t i = 1; i < recipe.size(); ++i) {
        const bool isWord = recipe[i].is_string();
        addReplacements(isWord ? FindWord(settings, std::string(recipe[i].as_string()))
                               : recipe[i].as_object());
    }

    std::string drawing = ReadLibraryDrawing(std::string(recipe.at(0).as_string()));
    // The second pass inserts drawings into the drawings that the first pass has inserted.
    drawing = ApplyReplacements(drawing, drawingReplacements);
    drawing = ApplyReplacements(drawing, drawingReplacements);
    drawing = ApplyReplacements(drawing, textReplacements);
    CheckVariables(drawing);
    return drawing;
}

// Renders all drawings that aren't in the cache yet.
void Art::Render(const std::vector<Folder>& folders) {
    std::map<fs::path, const Drawing*> missingDrawings;
    for (const Folder& folder : folders)
        for (const Drawing& drawing : folder.drawings)
            if (!fs::exists(drawing.renderedFile)) missingDrawings[drawing.renderedFile] = &drawing;

    std::vector<const Drawing*> drawingsToRender;
    for (auto& [file, drawing] : missingDrawings) drawingsToRender.push_back(drawing);

    ParallelFor(drawingsToRender.size(), [&](std::size_t i) {
        const Drawing& drawing = *drawingsToRender[i];
        // Several builds can use the same cache at once, so each one writes to its own temporary files.
        const std::string temporaryFile = drawing.renderedFile.string() + "." + std::to_string(getpid());
        const std::string svgFile = temporaryFile + ".svg";
        WriteText(svgFile, drawing.svg);
        WithErrorContext(drawing.path.string(), [&] {
            Run({"rsvg-convert", "--zoom", std::to_string(drawing.density), "-o", temporaryFile, svgFile});
        });
        fs::remove(svgFile);
        fs::rename(temporaryFile, drawing.renderedFile);
    });
}

// Builds the atlas of a folder, if its drawings have changed.
void Art::MakeAtlas(const Folder& folder, Manifest& output) {
    std::uint64_t hash = HashOf(std::to_string(SpritePadding));
    for (const Drawing& drawing : folder.drawings) {
        hash = HashOf(drawing.name + drawing.renderedFile.filename().string(), hash);
        hash = HashOfBorder(drawing.border, hash);
    }

    // Both files must be registered, even if the first one already needs to be built.
    const bool needsImage = output.NeedsBuild(folder.path + folder.Extension(), hash);
    const bool needsIndex = output.NeedsBuild(folder.path + ".atlas", hash);
    if (needsImage || needsIndex) WriteAtlas(folder, output);
}

// Writes the image of an atlas, and the index of its sprites.
void Art::WriteAtlas(const Folder& folder, const Manifest& output) {
    std::vector<Surface> sprites;
    std::vector<Box> boxes;
    for (const Drawing& drawing : folder.drawings) {
        sprites.push_back(LoadImage(drawing.renderedFile));
        // All sizes are even, so the client can scale an atlas down by half without blending neighbouring
        // sprites.
        auto roundUpToEven = [](int length) { return (length + 1) / 2 * 2; };
        boxes.push_back({roundUpToEven(sprites.back()->w) + 2 * SpritePadding,
                         roundUpToEven(sprites.back()->h) + 2 * SpritePadding});
    }

    const Box size = Pack(boxes, MaxAtlasSize);
    Surface atlas(SDL_CreateRGBSurfaceWithFormat(0, size.width, size.height, 32, SDL_PIXELFORMAT_RGBA32),
                  SDL_FreeSurface);
    std::vector<std::string> lines;
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        Paste(atlas.get(), sprites[i].get(), boxes[i]);
        const Box spriteBox{.width = sprites[i]->w,
                            .height = sprites[i]->h,
                            .x = boxes[i].x + SpritePadding,
                            .y = boxes[i].y + SpritePadding};
        const Drawing& drawing = folder.drawings[i];
        lines.push_back(SpriteLine(drawing.name, spriteBox, drawing.border, folder.density));
    }
    SaveImage(*atlas, output.PathOf(folder.path + folder.Extension()));
    WriteText(output.PathOf(folder.path + ".atlas"), AtlasText(folder.density, lines));
}

// Builds a single image, and its ".atlas" file with density and border, if the drawing has changed.
void Art::MakeImage(const Folder& folder, const Drawing& drawing, Manifest& output) {
    const std::string name = (fs::path(folder.path) / drawing.name).generic_string();
    const std::uint64_t hash = HashOfBorder(drawing.border, HashOf(drawing.renderedFile.filename().string()));

    if (output.NeedsBuild(name + folder.Extension(), hash)) {
        const fs::path file = output.PathOf(name + folder.Extension());
        fs::create_directories(file.parent_path());
        if (folder.isPacked)
            SaveImage(*LoadImage(drawing.renderedFile), file);
        else
            fs::copy_file(drawing.renderedFile, file, fs::copy_options::overwrite_existing);
    }

    if (folder.hasIndex && output.NeedsBuild(name + ".atlas", hash)) {
        const Surface image = LoadImage(drawing.renderedFile);
        const Box box{.width = image->w, .height = image->h};
        const std::string line = SpriteLine(drawing.name, box, drawing.border, drawing.density);
        WriteText(output.PathOf(name + ".atlas"), AtlasText(drawing.density, {line}));
    }
}

}  // namespace content
