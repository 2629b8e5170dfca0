/*
 * Turns marked-up text into sprites: letters from the font's atlas, all in one batch, and pictures
 * as children of the label itself. Changes of the text, its colour, its box or its line limit end
 * in createFontChars, which parses, inserts pictures, reads letters, wraps and places them; each
 * step needs the result of those before. Letter sprites are kept by byte position and used again
 * by later layouts, which hide the ones they don't need, while pictures are made anew. Lengths are
 * in font pixels until placeLetters divides them by pixelsPerPoint.
 */
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/ColoredChildren.h"
#include "EngineExtensions/Layout/Placement.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQFile/NQFile.h"
#include "NQ/Text.h"
#include "engine/director/Director.h"
#include "engine/file/Missing.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <string_view>

using engine::Color;
using engine::FontCharacter;
using engine::Point;
using engine::Sprite;

static constexpr int kGlyphBatchTag = -100;

// A dark outline would swallow a deep colour. Greys stay as they are.
static Color lightened(Color color) {
    // All channels rise by two fifths of the spread between the least and the most: (200, 0, 0)
    // has a spread of 200, rises by 80 and gives (255, 80, 80). A grey has no spread.
    const auto [least, most] = std::minmax({color.r, color.g, color.b});
    const auto lift = [by = (most - least) * 2 / 5](int channel) {
        return static_cast<std::uint8_t>(std::min(channel + by, 255));
    };
    return {lift(color.r), lift(color.g), lift(color.b)};
}

// A letter. The white in its colour is the font's ink: white letters have that colour, grey ones are darker,
// and red ones are as red as in any font.
class GlyphSprite : public Sprite {
public:
    explicit GlyphSprite(const engine::FontConfiguration& font)
        : ink_(font.ink), outlined_(font.outline > 0) {}

    Color getDisplayedColor() const override {
        const Color color = outlined_ ? lightened(Sprite::getDisplayedColor()) : Sprite::getDisplayedColor();
        // The least channel is the share of white, and only that share is scaled by the ink. With
        // an ink of 51 in each channel, (255, 100, 100) has 100 of white, which becomes 20, so the
        // result is (175, 20, 20).
        const int white = std::min({color.r, color.g, color.b});
        const auto inked = [white](int channel, int ink) {
            return static_cast<std::uint8_t>(channel - white + white * ink / 255);
        };
        return {inked(color.r, ink_.r), inked(color.g, ink_.g), inked(color.b, ink_.b)};
    }

private:
    const Color ink_;
    const bool outlined_;
};

// Fonts, and with them the layout, count in pixels.
static float pixelsPerPoint() { return engine::Director::instance().getContentScaleFactor(); }

HtmlLabel* HtmlLabel::create(const char* text, const std::string& fontFile) {
    HtmlLabel* const label = engine::autoreleased(new HtmlLabel);
    return label->initWithString(text, fontFile) ? label : nullptr;
}

bool HtmlLabel::initWithString(const char* text, const std::string& fontFile) {
    font_ = engine::FontConfiguration::get(NQFile::fileNameForDevice(fontFile));
    if (!font_) {
        engine::reportMissing("font", fontFile);
        return false;
    }
    // Room for the text with its mark-up or, without a text, for a fifth more than the font has
    // characters; the next line asks for at least 10.
    const int capacity =
        text ? getUtf8StringLen(text) : static_cast<int>(font_->characterSet.size()) * 12 / 10;
    glyphBatch_ = engine::SpriteBatch::create(font_->atlasName, std::max(capacity, 10));
    if (!glyphBatch_) return false;
    glyphBatch_->setDrawnWithNeighbours(true);
    addChild(glyphBatch_.get(), 0, kGlyphBatchTag);
    setOpacityModifyRGB(glyphBatch_->getTexture()->hasPremultipliedAlpha());
    setAnchorPoint({0.5f, 0.5f});
    // Has to follow the creation of the batch, without which createFontChars does nothing.
    setString(text);
    return true;
}

HtmlLabel::~HtmlLabel() { removeAllChildren(); }

// --- What lays the text out ---

void HtmlLabel::setString(const char* text) {
    text_ = stringReplace(text ? text : "", "—", "-");
    // Only a new text starts the width afresh; other layouts can but widen it.
    realWidth_ = 0;
    createFontChars();
}

void HtmlLabel::setColor(int red, int green, int blue) {
    // Keeps the low eight bits, so 256 becomes 0.
    const auto channel = [](int value) { return static_cast<std::uint8_t>(value); };
    textColor_ = {channel(red), channel(green), channel(blue)};
    createFontChars();
}

void HtmlLabel::setLabelContentWidth(float width) {
    contentWidth_ = width;
    createFontChars();
}

void HtmlLabel::setLabelContentHeight(float height) {
    contentHeight_ = height;
    createFontChars();
}

void HtmlLabel::setMaxLinesCount(float count) {
    maxLinesCount_ = static_cast<int>(count);
    createFontChars();
}

void HtmlLabel::createFontChars() {
    if (!glyphBatch_) return;
    const HtmlText html = parseHtml(text_);
    // An alignment in the mark-up wins over the default, and either replaces what setJustierung
    // stored.
    justierung_ = html.justierung.value_or(contentWidth_ > 0 ? JustifyLeftInBox : JustifyFromOrigin);
    // Before the letters are read, since these point to the shapes in pictures_. That vector must
    // then stay as it is until they are placed.
    insertPictures(html.pictures);
    std::vector<Letter> letters = readLetters(html.text);
    wrapText(letters);
    setContentSize(placeLetters(letters, html));
    setAnchorPoint(getAnchorPoint());
    // Mark-up around nothing is forgotten.
    if (letters.empty()) text_.clear();
}

// --- Pictures ---

// A new sprite that stands nowhere yet; null when there is no such picture.
static Sprite* createPicture(const HtmlText::Picture& picture) {
    if (picture.batch.empty()) return Sprite::create(picture.image);
    // Groups last as long as the process.
    static auto& groups = *new std::map<std::string, engine::Ref<Batch>>;
    // A group that could not be made leaves a null entry here, so the next picture from it tries
    // again.
    engine::Ref<Batch>& group = groups[picture.batch];
    if (!group) group = Batch::create(WindowManager::instance(), picture.batch, 1);
    return group ? group->getSprite(picture.image) : nullptr;
}

static std::int16_t toShapeUnits(float length) {
    using Limits = std::numeric_limits<std::int16_t>;
    // Clamped first, because casting a float outside the range of the integer is undefined.
    // Fractions are cut.
    return static_cast<std::int16_t>(std::clamp<float>(length, Limits::min(), Limits::max()));
}

void HtmlLabel::insertPictures(const std::vector<HtmlText::Picture>& pictures) {
    for (const Picture& old : pictures_) removeChild(old.sprite.get());
    pictures_.clear();
    for (const HtmlText::Picture& picture : pictures) {
        Sprite* const sprite = createPicture(picture);
        // Without an entry in pictures_, its place in the text is read as an ordinary character.
        if (!sprite) continue;
        // A frame 64 points wide, at scale 0.5 and 2 pixels per point, takes 64 pixels. A width or
        // height in the mark-up changes this room, not the scale of the sprite.
        const engine::Size size = sprite->getContentSize() * (picture.scale * pixelsPerPoint());
        FontCharacter shape;
        shape.xAdvance = toShapeUnits(picture.width ? static_cast<float>(picture.width) : size.width);
        const std::int16_t height =
            toShapeUnits(picture.height ? static_cast<float>(picture.height) : size.height);
        shape.rect.size = {static_cast<float>(shape.xAdvance), static_cast<float>(height)};
        // Centres the picture on the line: 30 in a line of 40 starts 5 lower, and 50 starts 5
        // higher.
        shape.yOffset = static_cast<std::int16_t>((font_->commonHeight - height) / 2);
        sprite->setScale(picture.scale);
        // Until it is placed: its line may be cut off.
        sprite->setVisible(false);
        addChild(sprite);
        pictures_.push_back({picture.position, shape, sprite});
    }
}

std::vector<Sprite*> HtmlLabel::getInsertedSprites() const {
    std::vector<Sprite*> sprites;
    for (const Picture& picture : pictures_) sprites.push_back(picture.sprite.get());
    return sprites;
}

// --- Layout ---

const FontCharacter* HtmlLabel::getFontCharConfig(unsigned code) const {
    // A character with a default rect counts as lacking too, and so takes no room.
    const auto found = font_->characters.find(code);
    return found == font_->characters.end() || found->second.rect == engine::Rect() ? nullptr
                                                                                    : &found->second;
}

int HtmlLabel::kerningAmountForFirst(unsigned first, unsigned second) const {
    // The first character fills the upper 16 bits and the second the lower: 65 and 86 give 65 *
    // 65536 + 86 = 4259926.
    const auto found = font_->kerning.find(first << 16 | (second & 0xFFFF));
    return found == font_->kerning.end() ? 0 : found->second;
}

std::vector<HtmlLabel::Letter> HtmlLabel::readLetters(const std::string& text) const {
    std::vector<Letter> letters;
    letters.reserve(text.size());
    auto picture = pictures_.begin();
    for (std::size_t next = 0; next < text.size();) {
        // Braces evaluate from left to right, so the position is stored before utf8::next moves it
        // on.
        Letter letter{next, engine::utf8::next(text, next)};
        // One pass is enough as long as the pictures are in the order of their positions.
        if (picture != pictures_.end() && picture->position == letter.position) {
            letter.shape = &picture->shape;
            letter.picture = picture->sprite.get();
            ++picture;
        } else if (letter.code != '\n') {
            letter.shape = getFontCharConfig(letter.code);
        }
        letters.push_back(letter);
    }
    return letters;
}

// French has blanks inside its quotation marks and before some signs, which stay with their word all the
// same, as a currency does with its amount. A dash ends a line, and begins none.
bool HtmlLabel::mayEndLine(const std::vector<Letter>& letters, std::size_t blank) {
    // Gives 0 outside the text. That covers a blank at index 0 as well, where blank - 1 wraps
    // round to the largest size_t.
    const auto codeAt = [&letters](std::size_t i) { return i < letters.size() ? letters[i].code : 0; };
    const unsigned next = codeAt(blank + 1);
    // Only a dash with a blank behind it counts, so a line may break before "-5" but not before "-
    // five".
    const bool isDash = (next == '-' || next == U'–') && codeAt(blank + 2) == ' ';
    const std::u32string_view boundSigns = U"»!?:;¤€";
    return codeAt(blank - 1) != U'«' && boundSigns.find(next) == boundSigns.npos && !isDash;
}

// Makes line breaks of blanks. A word that is too long for a line stays whole.
void HtmlLabel::wrapText(std::vector<Letter>& letters) const {
    if (contentWidth_ <= 0) return;
    // The first character is none.
    std::size_t lastBlank = 0;
    int width = 0;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        const Letter& letter = letters[i];
        if (letter.code == '\n') {
            width = 0;
            lastBlank = 0;
            continue;
        }
        if (letter.shape) width += letter.shape->xAdvance + font_->padding.right;
        if (letter.code == ' ' && !letter.picture && mayEndLine(letters, i)) lastBlank = i;
        // At 10 a letter and a width of 50, "abc def" reaches 60 at the "e", so the blank at index
        // 3 becomes the break. A long word without a blank before it runs on, and the next blank
        // that may end a line becomes the break.
        if (static_cast<float>(width) <= contentWidth_ || lastBlank == 0) continue;
        // Goes back to the blank, so that the letters behind it are counted again for the new
        // line.
        i = lastBlank;
        // The position stays, while the shape becomes null, so the break takes no room.
        letters[i] = {letters[i].position, '\n'};
        width = 0;
        lastBlank = 0;
    }
}

std::vector<int> HtmlLabel::getStartXPoses(const std::vector<Letter>& letters) const {
    // Wider ones don't count.
    static constexpr int widestCounted = 100;
    const auto startOf = [this](int width) {
        switch (justierung_) {
        case JustifyRightInBox:
            // In a box of 200, a line of 60 starts at 40 and ends at the right edge, 100. Aligned
            // left it would start at -100, and centred on the origin at -30.
            return static_cast<int>(contentWidth_ / 2 - static_cast<float>(width));
        case JustifyLeftInBox:
            return static_cast<int>(-contentWidth_ / 2);
        case JustifyCenterOnOrigin:
            return -(width / 2);
        default:
            return 0;
        }
    };
    std::vector<int> starts;
    int width = 0;
    for (const Letter& letter : letters) {
        const int advance = letter.shape ? letter.shape->xAdvance : 0;
        if (advance > 0 && advance <= widestCounted) width += advance;
        // A line ends at a break or at the last letter. A break at the very end closes its line
        // and opens no further one.
        if (letter.code != '\n' && &letter != &letters.back()) continue;
        starts.push_back(startOf(width));
        width = 0;
    }
    return starts;
}

int HtmlLabel::countShownLines(int linesOfText) const {
    if (maxLinesCount_ != 0) return maxLinesCount_;
    if (contentHeight_ == 0) return linesOfText;
    // Whole lines only: a height of 100 holds two lines of 40.
    return static_cast<int>(std::floor(contentHeight_ / static_cast<float>(font_->commonHeight)));
}

engine::Size HtmlLabel::placeLetters(const std::vector<Letter>& letters, const HtmlText& html) {
    const std::vector<int> lineStarts = getStartXPoses(letters);
    const int lineHeight = font_->commonHeight;
    const int lineCount = countShownLines(static_cast<int>(lineStarts.size()));
    int line = 0;
    int x = 0;
    int widest = 0;
    unsigned previous = 0;
    std::size_t glyphsDone = 0;
    for (const Letter& letter : letters) {
        if (letter.code == '\n') {
            // What follows is cut off: its letters are hidden after the loop, and its pictures
            // have been invisible since they were inserted.
            if (++line >= lineCount) break;
            x = 0;
            continue;
        }
        if (!letter.shape) continue;
        const FontCharacter& shape = *letter.shape;
        Sprite* sprite = letter.picture;
        if (!sprite) {
            // Hides what earlier layouts left at the positions skipped since the last letter, such
            // as those of pictures or of the inner bytes of a longer character.
            hideGlyphs(glyphsDone, letter.position);
            glyphsDone = letter.position + 1;
            sprite = glyphAt(letter.position,
                             {shape.rect.origin / pixelsPerPoint(), shape.rect.size / pixelsPerPoint()});
        }
        // In the middle of the room that it takes.
        const int left = lineStarts[static_cast<std::size_t>(line)] + x + shape.xOffset +
                         kerningAmountForFirst(previous, letter.code);
        // The y axis points up, so the first line is the highest. With three lines of 40 and an
        // offset of 5, its top is at 115 and that of the last line at 35.
        const int top = lineHeight * (lineCount - line) - shape.yOffset;
        const Point middle{static_cast<float>(left) + static_cast<float>(shape.xAdvance) / 2,
                           static_cast<float>(top) - shape.rect.size.height / 2};
        sprite->setPosition(middle / pixelsPerPoint());
        applyColorAndOpacityForChar(sprite, html.colorAt(letter.position, textColor_));
        // Kerning is left out here: it shifts this letter but not the ones behind it.
        x += shape.xAdvance + font_->padding.right;
        widest = std::max(widest, x);
        previous = letter.code;
    }
    hideGlyphs(glyphsDone, glyphs_.size());
    if (letters.empty()) return {};
    realWidth_ = std::max(realWidth_, static_cast<float>(widest));
    realHeight_ = static_cast<float>(lineHeight * lineCount);
    // A box lies around x = 0 and setAnchorPoint reckons with contentWidth_ itself, so the content
    // width is 0.
    return {contentWidth_ > 0 ? 0 : static_cast<float>(widest), realHeight_};
}

Sprite* HtmlLabel::glyphAt(std::size_t position, const engine::Rect& rect) {
    if (position >= glyphs_.size()) glyphs_.resize(position + 1);
    Sprite*& glyph = glyphs_[position];
    if (!glyph) {
        // The batch keeps the sprite alive as its child; glyphs_ has plain pointers, so a letter
        // must not leave the batch on its own.
        glyph = engine::autoreleased(new GlyphSprite(*font_));
        glyph->initWithTexture(glyphBatch_->getTexture(), rect, false);
        // In the order of the text: the outlines of neighbours overlap.
        const int order = static_cast<int>(position);
        glyphBatch_->addChild(glyph, order, order);
    } else if (!(glyph->getTextureRect() == rect)) {
        glyph->setTextureRect(rect);
    }
    return glyph;
}

void HtmlLabel::hideGlyphs(std::size_t from, std::size_t to) {
    for (std::size_t i = from; i < std::min(to, glyphs_.size()); ++i)
        if (glyphs_[i]) glyphs_[i]->setVisible(false);
}

void HtmlLabel::applyColorAndOpacityForChar(Sprite* sprite, Color color) const {
    sprite->setOpacityModifyRGB(isOpacityModifyRGB());
    if (sprite->getColor() != color) sprite->setColor(color);
    if (sprite->getOpacity() != getOpacity()) sprite->setOpacity(getOpacity());
    // Undoes the hiding by hideGlyphs and insertPictures.
    sprite->setVisible(true);
}

// --- What the whole label hands down ---

void HtmlLabel::setColor(Color color) {
    // Compares with the node's own colour, not with textColor_, which the layout uses.
    if (color == getColor()) return;
    ColorNode::setColor(color);
    setColorBelow(this, color);
}

void HtmlLabel::setOpacity(std::uint8_t opacity) {
    opacity = std::min(opacity, getOpacityLimit());
    if (opacity == getOpacity()) return;
    storeOpacity(opacity);
    setChildrenOpacity(this, opacity);
    // The letters lie one level deeper than the pictures, in the batch.
    setChildrenOpacity(glyphBatch_.get(), opacity);
}

void HtmlLabel::setOpacityModifyRGB(bool on) {
    ColorNode::setOpacityModifyRGB(on);
    forEachColoredChild(this, [on](engine::Colored& child) { child.setOpacityModifyRGB(on); });
}

void HtmlLabel::setShaderProgram(engine::ShaderProgram* program) {
    if (glyphBatch_) glyphBatch_->setShaderProgram(program);
    ColorNode::setShaderProgram(program);
}

// --- Place ---

void HtmlLabel::setPosition(Point position) { ColorNode::setPosition(truncated(position)); }

void HtmlLabel::setAnchorPoint(Point anchor) {
    ColorNode::setAnchorPoint(anchor);
    const engine::Size size = getContentSize();
    const bool boxed = contentWidth_ > 0 || maxLinesCount_ != 0;
    // For a box of 200, an anchor of 0.5 gives x = 0 and one of 0 gives -100, the left edge of the
    // box. As realHeight_ comes from the layout, createFontChars sets the anchor again after each
    // one.
    setAnchorPointInPoints(truncated(boxed ? Point{contentWidth_ * (anchor.x - 0.5f), realHeight_ * anchor.y}
                                           : Point{size.width * anchor.x, size.height * anchor.y}));
}

// --- Characters ---

int HtmlLabel::getUtf8StringLen(const std::string& text) {
    return static_cast<int>(engine::utf8::length(text));
}

unsigned HtmlLabel::updateForUtf8(const std::string& text, std::size_t& position) {
    return engine::utf8::next(text, position);
}
