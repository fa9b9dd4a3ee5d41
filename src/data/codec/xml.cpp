/*
 * Turns values described by a `Shape` into XML text and back. `ReadXml` refuses oversized text and
 * NUL bytes before pugixml builds a tree, checks for a single root of the expected name, then lets
 * `XmlReader` walk shape and tree together and fill the value in place. `WriteXml` builds no tree:
 * `XmlWriter` recurses over the shape and appends to one string. Both directions take root and
 * item names from `XmlElementName`, so a change there alters what is written and what is accepted.
 * A failed read can leave the value partly filled.
 */
#include "data/codec/xml.hpp"

#include <algorithm>
#include <cctype>

#include <fmt/format.h>
#include <pugixml.hpp>

#include "data/codec/shape.hpp"
#include "data/codec/value_text.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

// ---- Reading

/// A node takes 64 bytes however short its text, so the number of tags and attributes is bounded
/// too. A town of 300 buildings has about 40,000.
constexpr std::ptrdiff_t kMaxMarkup = 2'000'000;

/// As a fragment, so that stray text beside the root is kept and can be refused. The text that an
/// element begins with becomes its own value, which halves the nodes.
constexpr unsigned kParsing = pugi::parse_default | pugi::parse_fragment | pugi::parse_embed_pcdata;

// Runs before the parse, because building the tree is what costs memory. A tag begins with `<` and
// an attribute holds `=`, so the count is an upper bound; such characters inside a text are
// counted too.
void CheckSize(std::string_view text) {
    const auto isMarkup = [](char character) { return character == '<' || character == '='; };
    // A text of at most `kMaxMarkup` bytes cannot hold more markup characters than that, so it is
    // spared the count.
    const bool mayHoldTooMuch = std::ssize(text) > kMaxMarkup;
    if (text.size() > kMaxPayloadBytes ||
        (mayHoldTooMuch && std::ranges::count_if(text, isMarkup) > kMaxMarkup)) {
        throw RecordError("XML is too large");
    }
}

// Bounds the recursion of `Skip` and `XmlReader::Read`, and with it the stack. The root has depth
// 1, and a depth equal to the limit still passes.
void CheckDepth(int depth) {
    if (depth > kMaxNestingDepth) {
        throw RecordError("XML is nested too deeply");
    }
}

/// Skips an element that no field claims.
void Skip(pugi::xml_node node, int depth) {
    // Nothing is stored here. The walk exists for this check, so that deep nesting is refused
    // inside unknown elements as well.
    CheckDepth(depth);
    for (pugi::xml_node child = node.first_child(); child; child = child.next_sibling()) {
        Skip(child, depth + 1);
    }
}

// pugixml gives an empty string for a missing attribute, which makes this false. "true" and "1"
// are the two spellings of a true flag in XML Schema.
bool IsNil(pugi::xml_node element) {
    const std::string_view nil = element.attribute("xsi:nil").value();
    return nil == "true" || nil == "1";
}

// Sees the default namespace declared on this very element. `xmlns:xsi` is a different attribute
// name and does not count, nor does an empty `xmlns`.
bool IsInNamespace(pugi::xml_node element) {
    return *element.attribute("xmlns").value() != '\0';
}

/// The parser lets text and further elements stand beside the root; well-formed XML has neither.
pugi::xml_node OnlyRoot(const pugi::xml_document& document) {
    const pugi::xml_node root = document.first_child();
    // An empty document has a null first child, whose type is not an element either, so it is
    // refused here too. Comments and the declaration make no nodes under `parse_default`.
    if (root.type() != pugi::node_element || root.next_sibling()) {
        throw RecordError("XML is not well-formed: it needs exactly one root element");
    }
    return root;
}

/// Looks first at `next`, where a writer that keeps the order has put the field.
const Field* FindField(const Shape& record, std::string_view name, std::size_t& next) {
    // With fields a, b, c and elements a, c, b: a matches at 0; c is searched for, found at 2 and
    // moves `next` to 3; b then finds `next` past the end and is searched for from the start. The
    // bound is tested first for that reason.
    if (next >= record.fields.size() || record.fields[next].name != name) {
        const auto field = std::ranges::find(record.fields, name, &Field::name);
        if (field == record.fields.end()) {
            // `next` stays where it was, so an unknown element does not spoil the guess for the
            // one after it.
            return nullptr;
        }
        next = static_cast<std::size_t>(field - record.fields.begin());
    }
    return &record.fields[next++];
}

// An element with nothing but plain text has no children, as the parser embedded the text in the
// element itself; that case needs no copy.
void ReadText(pugi::xml_node element, const Shape& shape, void* value) {
    const pugi::xml_node first = element.first_child();
    if (!first) {
        ReadValueText(shape, element.value(), value);
        return;
    }
    // Comments and CDATA sections cut a text into pieces.
    std::string text = element.value();
    // The embedded text comes first and the later pieces follow in document order: `ab<!--x-->cd`
    // gives "abcd".
    for (pugi::xml_node piece = first; piece; piece = piece.next_sibling()) {
        if (piece.type() == pugi::node_element) {
            throw RecordError("an element stands where a value belongs");
        }
        text += piece.value();
    }
    ReadValueText(shape, text, value);
}

class XmlReader {
public:
    void Read(pugi::xml_node element, const Shape& shape, void* value, int depth) {
        CheckDepth(depth);
        const bool isNil = element.first_attribute() && IsNil(element);
        // Must come before the nil test: a nil optional becomes empty, while the branch below
        // would leave its old content. The optional has no element of its own, so its item is read
        // from the same element at the same depth.
        if (shape.kind == Shape::Kind::Optional) {
            items_.Assign(shape, value, isNil ? 0 : 1, [&](const Shape& itemShape, void* item) {
                Read(element, itemShape, item, depth);
            });
        } else if (isNil) {
            // What cannot be null keeps its default, and a list item its place.
            Skip(element, depth);
        } else if (shape.kind == Shape::Kind::Record) {
            ReadFields(element, shape, value, depth);
        } else if (shape.kind == Shape::Kind::List) {
            ReadItems(element, shape, value, depth);
        } else {
            ReadText(element, shape, value);
        }
    }

    /// The field that was read last, to say where a failure lies.
    std::string_view LastField() const { return lastField_; }

private:
    // A field without an element is not touched and keeps what the constructor gave it. Stray text
    // has an empty name, matches no field and is skipped.
    void ReadFields(pugi::xml_node element, const Shape& shape, void* record, int depth) {
        std::size_t next = 0;
        for (pugi::xml_node child = element.first_child(); child; child = child.next_sibling()) {
            if (const Field* field = FindField(shape, child.name(), next)) {
                // Set before the read, so that a failure inside names this field. Nested records
                // overwrite it, which leaves the innermost field reached.
                lastField_ = field->name;
                Read(child, field->shape(), field->In(record), depth + 1);
            } else {
                Skip(child, depth + 1);
            }
        }
    }

    // Goes over the children twice: `Assign` wants the number of items up front, so the first pass
    // counts them and checks the depth of the rest. Nil items are counted as well.
    void ReadItems(pugi::xml_node element, const Shape& shape, void* list, int depth) {
        const std::string name = XmlElementName(shape.container.item());
        std::size_t count = 0;
        for (pugi::xml_node child = element.first_child(); child; child = child.next_sibling()) {
            if (name == child.name()) {
                ++count;
            } else {
                Skip(child, depth + 1);
            }
        }
        // Steps through the same elements that were counted, passing over other names. `child` is
        // captured by reference and must move on after each item.
        pugi::xml_node child = element.child(name.c_str());
        items_.Assign(shape, list, count, [&](const Shape& itemShape, void* item) {
            Read(child, itemShape, item, depth + 1);
            child = child.next_sibling(name.c_str());
        });
    }

    // Shared by nested calls: reading an item can start another `Assign` on this object before the
    // outer one has returned.
    ItemReader items_;
    // Empty until a record field is read, for example when the root is a list of plain values.
    std::string_view lastField_;
};

// ---- Writing

// The text is UTF-8 like all of ours, but peers expect this very declaration.
constexpr std::string_view kDeclaration = "<?xml version=\"1.0\" encoding=\"utf-16\"?>\n";
// The `xsi` prefix has to be declared on the root, since nil elements further down use it.
constexpr std::string_view kRootAttributes =
    " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\""
    " xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\"";
constexpr std::size_t kIndentWidth = 2;

bool IsNull(const Shape& shape, const void* value) {
    return shape.kind == Shape::Kind::Optional && shape.container.count(value) == 0;
}

/// Writes the text directly: the layout is fixed to the byte, and no tree needs to be built.
class XmlWriter {
public:
    // Callable on a temporary alone, because it moves the finished text out of the writer.
    std::string Document(const Shape& shape, const void* value) && {
        text_ = kDeclaration;
        Element(XmlElementName(shape), shape, value, kRootAttributes);
        return std::move(text_);
    }

private:
    void Element(std::string_view name, const Shape& shape, const void* value,
                 std::string_view attributes = "") {
        // An optional that holds a value is written as that value, under the same name and with
        // the same attributes.
        if (shape.kind == Shape::Kind::Optional && !IsNull(shape, value)) {
            Element(name, shape.container.item(), shape.container.at(value, 0), attributes);
            return;
        }
        text_.append("<").append(name).append(attributes);
        if (IsNull(shape, value)) {
            text_ += " xsi:nil=\"true\" />";
            return;
        }
        text_ += '>';
        // Whether the content is empty is known once it has been written; if nothing was added,
        // the `>` is taken back and `<Name>` becomes `<Name />`.
        const std::size_t contentStart = text_.size();
        Content(shape, value);
        if (text_.size() == contentStart) {
            text_.pop_back();
            text_ += " />";
        } else {
            text_.append("</").append(name).append(">");
        }
    }

    void Content(const Shape& shape, const void* value) {
        if (shape.kind != Shape::Kind::Record && shape.kind != Shape::Kind::List) {
            AppendEscaped(WriteValueText(shape, value));
            return;
        }
        const std::size_t start = text_.size();
        // Raised for the children and lowered before the last line break, so that the closing tag
        // lines up with the opening one.
        ++depth_;
        if (shape.kind == Shape::Kind::Record) {
            Fields(shape, value);
        } else {
            Items(shape.container, value);
        }
        --depth_;
        if (text_.size() != start) {
            NewLine();
        }
    }

    void Fields(const Shape& shape, const void* record) {
        for (const Field& field : shape.fields) {
            // A null field is left out, and the reader then leaves its default. List items cannot
            // be dropped that way without shifting the others, so `Items` writes them as nil.
            if (!IsNull(field.shape(), field.In(record))) {
                NewLine();
                Element(field.name, field.shape(), field.In(record));
            }
        }
    }

    void Items(const ContainerAccess& access, const void* list) {
        const std::string name = XmlElementName(access.item());
        for (std::size_t index = 0; index < access.count(list); ++index) {
            NewLine();
            Element(name, access.item(), access.at(list, index));
        }
    }

    void NewLine() {
        text_ += '\n';
        text_.append(depth_ * kIndentWidth, ' ');
    }

    void AppendEscaped(std::string_view value) {
        for (const char character : value) {
            // As a signed `char`, a byte of a multi-byte UTF-8 character would be negative and
            // would be taken for a control character.
            const auto byte = static_cast<unsigned char>(character);
            if (character == '&') {
                text_ += "&amp;";
            } else if (character == '<') {
                text_ += "&lt;";
            } else if (character == '>') {
                text_ += "&gt;";
            } else if (byte < ' ' && byte != '\t' && byte != '\n' && byte != '\r') {
                text_ += fmt::format("&#x{:X};", byte);
            } else {
                text_ += character;
            }
        }
    }

    std::string text_;
    std::size_t depth_ = 0;
};

}  // namespace

// Optionals are transparent, so a list of optional longs is still "ArrayOfLong"; a list of such
// lists is "ArrayOfArrayOfLong". An item name must not be empty, as its first letter is changed.
std::string XmlElementName(const Shape& shape) {
    if (shape.kind == Shape::Kind::Optional) {
        return XmlElementName(shape.container.item());
    }
    if (shape.kind == Shape::Kind::List) {
        std::string item = XmlElementName(shape.container.item());
        item.front() = static_cast<char>(std::toupper(static_cast<unsigned char>(item.front())));
        return "ArrayOf" + item;
    }
    return std::string(shape.name);
}

std::string WriteXml(const Shape& shape, const void* value) {
    return XmlWriter().Document(shape, value);
}

void ReadXml(const Shape& shape, std::string_view text, void* value) {
    CheckSize(text);
    // pugixml works with NUL-terminated strings, so a NUL would cut the text short.
    if (text.find('\0') != std::string_view::npos) {
        throw RecordError("XML is not well-formed: it holds a NUL byte");
    }
    pugi::xml_document document;
    // The encoding is forced, because the declaration may say utf-16 while the bytes are UTF-8.
    // `load_buffer` parses a copy, so `text` stays unchanged.
    const pugi::xml_parse_result parsed =
        document.load_buffer(text.data(), text.size(), kParsing, pugi::encoding_utf8);
    if (!parsed) {
        throw RecordError(fmt::format("XML is not well-formed: {}", parsed.description()));
    }

    const pugi::xml_node root = OnlyRoot(document);
    const std::string rootName = XmlElementName(shape);
    if (rootName != root.name() || IsInNamespace(root)) {
        throw RecordError(fmt::format("the root element is not {}", rootName));
    }
    XmlReader reader;
    try {
        // Other exception types pass through without the location that is added below.
        reader.Read(root, shape, value, 1);
    } catch (const RecordError& error) {
        throw RecordError(
            fmt::format("{}, at <{}>: {}", rootName, reader.LastField(), error.what()));
    }
}

}  // namespace Orvessa::Keepwright::Data
