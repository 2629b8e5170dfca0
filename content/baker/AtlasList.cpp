/*
 * Turns a list of atlas frames into the XML text of a property list, and copies pictures to their
 * places on the texture. AtlasList::text() writes the metadata first and then each frame through
 * writeFrame(), which picks the keys by the format number. Both write to one PropertyWriter, whose
 * depth is right only if each open() is matched by a close().
 */
#include "content/baker/AtlasList.h"

#include <sstream>

namespace {

// Writes the nested keys and values of a property list.
class PropertyWriter {
public:
    // The key's line is written before the depth grows, and close() lowers the depth before it
    // writes, so both ends of a dictionary are indented alike.
    void open(const std::string& key) { line("<key>" + escaped(key) + "</key><dict>"), ++depth_; }
    void close() { --depth_, line("</dict>"); }
    void text(const std::string& key, const std::string& value) {
        member(key, "<string>" + escaped(value) + "</string>");
    }
    void integer(const std::string& key, int value) {
        member(key, "<integer>" + std::to_string(value) + "</integer>");
    }
    void texts(const std::string& key, const std::vector<std::string>& values) {
        std::string array;
        for (auto& value : values) array += "<string>" + escaped(value) + "</string>";
        member(key, "<array>" + array + "</array>");
    }
    void line(const std::string& content) { out_ << std::string(2 * depth_, ' ') << content << '\n'; }
    std::string result() const { return out_.str(); }

private:
    // Escapes the key only. The value already holds tags, so its text must have been escaped by
    // the caller.
    void member(const std::string& key, const std::string& value) {
        line("<key>" + escaped(key) + "</key>" + value);
    }

    static std::string escaped(const std::string& text) {
        std::string result;
        // Going through the source once, character by character, keeps the "&" of an inserted
        // "&lt;" from being escaped again.
        for (char c : text) {
            if (c == '&')
                result += "&amp;";
            else if (c == '<')
                result += "&lt;";
            else
                result += c;
        }
        return result;
    }

    std::ostringstream out_;
    int depth_ = 0;
};

}

void putOnTexture(Image& texture, const Area& place, const Image& picture, const Area& part) {
    // A picture with no clear border to trim counts as whole too, even if trimming was asked for.
    if (part == picture.area()) {
        texture.placeWithRim(picture, place.x, place.y);
    } else {
        texture.place(picture.cut(part), place.x, place.y);
    }
}

static std::string number(double value) {
    // A stream drops needless zeros, so 2.0 is written as "2" and -19.5 stays "-19.5". It keeps
    // six significant digits.
    std::ostringstream text;
    text << value;
    return text.str();
}

static std::string pair(double a, double b) { return "{" + number(a) + "," + number(b) + "}"; }

static void writeFrame(PropertyWriter& out, const AtlasFrame& frame, int format) {
    const Area& place = frame.place;
    const Area& trimmed = frame.trimmed;
    // From the middle of the whole picture to the middle of its visible part, y up.
    double offsetX = trimmed.x + (trimmed.width - frame.width) / 2.0;
    // A visible part of 60 by 40 at 10, 5 in a picture of 100 by 80 gives x = 10 - 20 = -10 and y
    // = 20 - 5 = 15: its middle lies left of the picture's middle and above it.
    double offsetY = (frame.height - trimmed.height) / 2.0 - trimmed.y;
    std::string rectangle = "{" + pair(place.x, place.y) + "," + pair(place.width, place.height) + "}";
    out.open(frame.name);
    if (format == 0) {
        out.integer("x", place.x);
        out.integer("y", place.y);
        out.integer("width", place.width);
        out.integer("height", place.height);
        // The offsets are texts here, not integers, because an odd difference in size leaves a
        // half.
        out.text("offsetX", number(offsetX));
        out.text("offsetY", number(offsetY));
        out.integer("originalWidth", frame.width);
        out.integer("originalHeight", frame.height);
    } else if (format < 3) {
        out.text("frame", rectangle);
        out.text("offset", pair(offsetX, offsetY));
        if (format == 2) out.integer("rotated", 0);
        out.text("sourceSize", pair(frame.width, frame.height));
    } else {
        out.texts("aliases", frame.aliases);
        out.text("spriteOffset", pair(offsetX, offsetY));
        out.text("spriteSize", pair(place.width, place.height));
        out.text("spriteSourceSize", pair(frame.width, frame.height));
        out.text("textureRect", rectangle);
        // Pictures are copied upright to the texture, so no frame is ever marked as turned.
        out.integer("textureRotated", 0);
    }
    out.close();
}

std::string AtlasList::text() const {
    PropertyWriter out;
    out.line("<?xml version=\"1.0\" encoding=\"UTF-8\"?>");
    out.line("<plist version=\"1.0\"><dict>");
    out.open("metadata");
    out.integer("format", format);
    for (auto& [key, value] : metadata) out.text(key, value);
    out.close();
    out.open("frames");
    for (auto& frame : frames) writeFrame(out, frame, format);
    out.close();
    // Closes by hand the outer dictionary that was opened with line(), which doesn't count towards
    // the depth.
    out.line("</dict></plist>");
    return out.result();
}
