/*
 * Writes a value as indented XML by recursing over its `Shape`. `WriteXml` starts
 * `XmlWriter::Document`, which puts down the declaration and the root; from there `Element` writes
 * the tags and `Content` either a single escaped value or the children, which come back to
 * `Element`. The calls share one growing string and one depth counter, so the order of the appends
 * is the order of the document.
 */
#include <cctype>

#include <fmt/format.h>

#include "data/codec/value_text.hpp"
#include "data/codec/xml.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

// The text is UTF-8 like all of ours, but peers expect this very declaration.
constexpr std::string_view kDeclaration = "<?xml version=\"1.0\" encoding=\"utf-16\"?>\n";
constexpr std::string_view kRootAttributes =
    " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\""
    " xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\"";
constexpr std::size_t kIndentWidth = 2;

// False for a shape that is not optional, whatever it holds: an empty string or an empty list is
// not null.
bool IsNull(const Shape& shape, const void* value) {
    return shape.kind == Shape::Kind::Optional && shape.container.count(value) == 0;
}

/// Writes the text directly: the layout is fixed to the byte, and no tree needs to be built.
class XmlWriter {
public:
    // The text is moved out, which leaves the writer spent; the `&&` keeps it to temporaries.
    std::string Document(const Shape& shape, const void* value) && {
        text_ = kDeclaration;
        Element(XmlElementName(shape), shape, value, kRootAttributes);
        return std::move(text_);
    }

private:
    void Element(std::string_view name, const Shape& shape, const void* value,
                 std::string_view attributes = "") {
        if (shape.kind == Shape::Kind::Optional && !IsNull(shape, value)) {
            // `attributes` must be handed on, or a root that is an optional would lose its
            // namespace declarations.
            Element(name, shape.container.item(), shape.container.at(value, 0), attributes);
            return;
        }
        text_.append("<").append(name).append(attributes);
        // What is still optional here is null. This happens for the root and for list items, since
        // `Fields` passes no null on.
        if (IsNull(shape, value)) {
            text_ += " xsi:nil=\"true\" />";
            return;
        }
        text_ += '>';
        const std::size_t contentStart = text_.size();
        Content(shape, value);
        // Empty strings, empty lists and records whose fields are all null end up here. `pop_back`
        // removes just the `>` appended above.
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
        // Children are the sole source of line breaks inside, so an unchanged length means there
        // were none, and the closing tag then needs no line of its own.
        const std::size_t start = text_.size();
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
            if (!IsNull(field.shape(), field.In(record))) {
                NewLine();
                Element(field.name, field.shape(), field.In(record));
            }
        }
    }

    // The item name depends on the shape alone, so it is worked out once for the whole list.
    void Items(const ContainerAccess& access, const void* list) {
        const std::string name = XmlElementName(access.item());
        for (std::size_t index = 0; index < access.count(list); ++index) {
            NewLine();
            Element(name, access.item(), access.at(list, index));
        }
    }

    // Begins a line instead of ending one, so the document has no line break after the root. A
    // child at depth 2 gets 4 spaces.
    void NewLine() {
        text_ += '\n';
        text_.append(depth_ * kIndentWidth, ' ');
    }

    // Used for element content and not for attributes, which is why quotes are left as they are.
    // Byte 0x1F becomes `&#x1F;`; tab, line feed and carriage return go out raw.
    void AppendEscaped(std::string_view value) {
        for (const char character : value) {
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

std::string XmlElementName(const Shape& shape) {
    if (shape.kind == Shape::Kind::Optional) {
        return XmlElementName(shape.container.item());
    }
    if (shape.kind == Shape::Kind::List) {
        std::string item = XmlElementName(shape.container.item());
        // `std::toupper` is undefined for negative values other than EOF, hence the cast to
        // `unsigned char` first.
        item.front() = static_cast<char>(std::toupper(static_cast<unsigned char>(item.front())));
        return "ArrayOf" + item;
    }
    return std::string(shape.name);
}

std::string WriteXml(const Shape& shape, const void* value) {
    return XmlWriter().Document(shape, value);
}

}  // namespace Orvessa::Keepwright::Data
