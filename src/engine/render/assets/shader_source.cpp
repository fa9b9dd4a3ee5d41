#include "engine/render/assets/shader_source.hpp"

#include <algorithm>
#include <set>

#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"

namespace Orvessa {
namespace {

using Words = std::vector<std::string>;
using Names = std::span<const std::string_view>;

// Each list is in the order of its enumeration.
constexpr std::string_view kBlendFactors[] = {"Zero",
                                              "One",
                                              "DstColor",
                                              "SrcColor",
                                              "OneMinusDstColor",
                                              "SrcAlpha",
                                              "OneMinusSrcColor",
                                              "DstAlpha",
                                              "OneMinusDstAlpha",
                                              "SrcAlphaSaturate",
                                              "OneMinusSrcAlpha"};
constexpr std::string_view kComparisons[] = {
    "Off", "Never", "Less", "Equal", "LessEqual", "Greater", "NotEqual", "GreaterEqual", "Always"};
constexpr std::string_view kSwitches[] = {"Off", "On"};
constexpr std::string_view kCullModes[] = {"Off", "Front", "Back"};
constexpr std::string_view kStencilActions[] = {"Keep",      "Zero",      "Replace",
                                                "Increment", "Decrement", "Invert"};

/// One argument of a state directive.
struct StateArgument {
    std::string_view directive;
    StateValue RenderState::* value;
    Names names;  ///< none: a number
};

constexpr StateArgument kStateArguments[] = {
    {"blend", &RenderState::sourceBlend, kBlendFactors},
    {"blend", &RenderState::destinationBlend, kBlendFactors},
    {"depth_test", &RenderState::depthTest, kComparisons},
    {"depth_write", &RenderState::depthWrite, kSwitches},
    {"depth_bias", &RenderState::depthBias, {}},
    {"color_write", &RenderState::colorWrite, kSwitches},
    {"cull", &RenderState::cull, kCullModes},
    {"stencil", &RenderState::stencilTest, kComparisons},
    {"stencil", &RenderState::stencilReference, {}},
    {"stencil", &RenderState::stencilPass, kStencilActions},
};

constexpr std::pair<std::string_view, int> kQueues[] = {
    {"Background", RenderQueue::kBackground}, {"Opaque", RenderQueue::kOpaque},
    {"Cutout", RenderQueue::kCutout},         {"Transparent", RenderQueue::kTransparent},
    {"Overlay", RenderQueue::kOverlay},
};

// White is not listed, because `TextureOf` gives null for it.
constexpr std::pair<std::string_view, Color32> kPlainTextures[] = {
    {"black", {0, 0, 0, 0}},
    {"grey", {128, 128, 128, 255}},
    {"normal", {128, 128, 255, 255}},
};

// Each keyword takes one bit of the 32-bit `ShaderVariant::keywords`.
constexpr std::size_t kMaxKeywords = 32;

// Good for one `Parse`, which moves the result out of it.
class Parser {
public:
    explicit Parser(const IncludeReader& readInclude) : readInclude_(readInclude) {}

    ShaderSource Parse(const std::string& file, std::string_view text) {
        ReadFile(file, text);
        if (source_.passes.empty()) {
            source_.passes.push_back(shared_);
        }
        return std::move(source_);
    }

private:
    // `file` is an index into `source_.files`; `line` counts from 1 once the first line is being
    // read.
    struct Place {
        int file = 0;
        int line = 0;
    };

    /// What stands before the first pass is shared by all of them.
    ShaderPassSource& Pass() { return source_.passes.empty() ? shared_ : source_.passes.back(); }

    [[noreturn]] void Fail(std::string_view what) const {
        throw std::runtime_error(
            fmt::format("{}:{}: {}", source_.files[place_.file], place_.line, what));
    }

    // Every word that a directive cannot do without is fetched through here, so a short line ends
    // in an error and not in a read past the end.
    const std::string& WordAt(const Words& words, std::size_t index) const {
        if (index >= words.size()) {
            Fail("a value is missing");
        }
        return words[index];
    }

    /// Tells the compiler which line of which file comes next.
    void MarkNextLine() {
        Pass().code += fmt::format("#line {}\n", place_.file * kLinesPerFile + place_.line + 1);
    }

    void ReadFile(const std::string& file, std::string_view text) {
        // Kept on the stack, so that nested includes each return to the line that included them.
        const Place includedFrom = place_;
        place_ = {.file = Count(source_.files)};
        source_.files.push_back(file);
        MarkNextLine();
        for (const std::string& line : Strings::Split(text, '\n')) {
            ++place_.line;
            ReadLine(Strings::Trim(line));
        }
        place_ = includedFrom;
    }

    void ReadLine(std::string_view line) {
        // Drops a trailing comment from directives and properties; plain GLSL is copied with its
        // comments.
        const std::string_view statement = line.substr(0, line.find("//"));
        if (line.starts_with("#include")) {
            // `sizeof` counts the closing null character, hence the - 1. What is left loses its
            // quotes and blanks.
            Include(std::string(Strings::Trim(statement.substr(sizeof "#include" - 1), "\" \t")));
        } else if (line.starts_with("#pragma ")) {
            ReadDirective(Strings::Words(statement));
        } else if (line.starts_with("property ")) {
            // With brackets, commas and the equals sign as separators, the words are `property`,
            // the type, the name and then the values.
            ReadProperty(Strings::Words(statement, " \t=(),;"));
        } else {
            Pass().code.append(line).append("\n");
        }
        // After a conditional too: the marks inside one that is skipped are never seen.
        if (line.starts_with("#include") || line.starts_with("#pragma") || line.starts_with("#e")) {
            // Includes and directives are not copied as lines themselves, so the compiler's count
            // would drift without a new mark. A property needs none, since it leaves exactly one
            // line of code.
            MarkNextLine();
        }
    }

    // Reads a file at most once per pass. One included before the first pass counts for all of
    // them, because its code is copied into each; a repeated include is skipped silently.
    void Include(const std::string& path) {
        if (sharedIncludes_.contains(path) || passIncludes_.contains(path)) {
            return;
        }
        const std::optional<std::string> text = readInclude_(path);
        if (!text) {
            Fail(fmt::format("cannot include \"{}\"", path));
        }
        (source_.passes.empty() ? sharedIncludes_ : passIncludes_).insert(path);
        // The path is recorded before its text is read, so a file that includes itself is not read
        // again for the same pass.
        ReadFile(path, *text);
    }

    void ReadDirective(const Words& words) {
        // This also proves that there are at least two words, which `subspan(2)` needs.
        const std::string& directive = WordAt(words, 1);
        const std::span<const std::string> arguments = std::span(words).subspan(2);
        if (directive == "name") {
            source_.innerName = Strings::Trim(Strings::Join(arguments, " "), "\"");
        } else if (directive == "queue") {
            source_.queue = QueueOf(WordAt(words, 2));
        } else if (directive == "tag") {
            source_.tags[WordAt(words, 2)] = WordAt(words, 3);
        } else if (directive == "keywords") {
            // Repeated keywords are kept, and count towards the limit.
            source_.keywords.insert(source_.keywords.end(), arguments.begin(), arguments.end());
            if (source_.keywords.size() > kMaxKeywords) {
                Fail("too many keywords");
            }
        } else if (directive == "pass") {
            // Copies the shared part and not the previous pass, so states set in one pass do not
            // leak into the next. From here on `shared_` no longer changes.
            source_.passes.push_back(shared_);
            passIncludes_.clear();
        } else {
            ReadState(words);
        }
    }

    void ReadState(const Words& words) {
        constexpr std::size_t kFirstArgument = 2;
        std::size_t next = kFirstArgument;
        for (const StateArgument& argument : kStateArguments) {
            if (argument.directive == words[1]) {
                Pass().state.*argument.value = StateValueOf(WordAt(words, next++), argument.names);
            }
        }
        if (next == kFirstArgument) {
            Fail(fmt::format("unknown directive \"{}\"", words[1]));
        }
    }

    StateValue StateValueOf(const std::string& word, Names names) const {
        // A leading underscore names a material property, whose value is then not fixed by the
        // shader.
        if (word.starts_with('_')) {
            return {.property = PropertyId(word)};
        }
        const auto named = std::ranges::find(names, word);
        if (named != names.end()) {
            // The position in the list is the value of the enumeration: `LessEqual` gives 4. This
            // is why the lists must keep the enumerations' order.
            return {.fixed = static_cast<int>(named - names.begin())};
        }
        if (!names.empty()) {
            Fail(fmt::format("unknown value \"{}\"", word));
        }
        return {.fixed = ToInt(NumberOf(word))};
    }

    int QueueOf(const std::string& word) const {
        for (const auto& [name, queue] : kQueues) {
            if (name == word) {
                return queue;
            }
        }
        // A number can place a shader between the named queues: 2900 draws after Cutout and before
        // Transparent.
        return ToInt(NumberOf(word));
    }

    float NumberOf(const std::string& word) const {
        const std::optional<float> number = Parse::Float(word);
        if (!number) {
            Fail(fmt::format("\"{}\" is not a number", word));
        }
        return *number;
    }

    /// `property vec4 _Color = (1, 1, 1, 1);` is a uniform with a default.
    void ReadProperty(const Words& words) {
        const std::string& type = WordAt(words, 1);
        const std::string& name = WordAt(words, 2);
        const std::span<const std::string> values = std::span(words).subspan(3);
        // The uniform is declared in the open pass only, while its default below belongs to the
        // whole shader.
        Pass().code += fmt::format("uniform {} {};\n", type, name);
        if (type == "sampler2D") {
            source_.defaults.SetTexture(name, values.empty() ? nullptr : TextureOf(values[0]));
            return;
        }
        Vec4 vector(0);
        // Missing components stay 0 and those after the fourth are ignored: `property float _Gloss
        // = 0.5;` stores (0.5, 0, 0, 0).
        for (int i = 0; i < std::min(Count(values), Vec4::length()); ++i) {
            vector[i] = NumberOf(values[i]);
        }
        source_.defaults.SetVector(name, vector);
    }

    /// An absent texture reads as white.
    Ref<Texture> TextureOf(const std::string& word) const {
        for (const auto& [name, color] : kPlainTextures) {
            if (name == word) {
                return std::make_shared<Texture>(Bitmap(1, 1, color));
            }
        }
        if (word != "white") {
            Fail(fmt::format("unknown texture \"{}\"", word));
        }
        return nullptr;
    }

    // Only a reference, so the reader must outlive the parser.
    const IncludeReader& readInclude_;
    ShaderSource source_;
    ShaderPassSource shared_;
    std::set<std::string> sharedIncludes_;
    std::set<std::string> passIncludes_;
    Place place_;
};

}  // namespace

ShaderSource ParseShader(const std::string& file, std::string_view text,
                         const IncludeReader& readInclude) {
    return Parser(readInclude).Parse(file, text);
}

}  // namespace Orvessa
