#pragma once

#include "EngineExtensions/HtmlLabel/HtmlText.h"
#include "engine/node/ColorNode.h"
#include "engine/sprite/Sprite.h"
#include "engine/sprite/SpriteBatch.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/FontConfiguration.h"

#include <string>
#include <vector>

// A text in a bitmap font, with mark-up:
//   <font color=#FF0000>red</font>, also with the colour in double quotes
//   <img=gold_coin.png batch=Interface>, a frame of an atlas group or, without a batch, a picture file;
//     scale=, width= and height= may follow
//   <left>, <right> or <center> with its closing tag, for the whole label
//   <br>, a backslash with an n, &nbsp;
// Whatever changes the text or its shape lays it out at once; nothing else does.
class HtmlLabel : public engine::ColorNode, public engine::Label {
public:
    // Null when the font is missing; it has a file for each device class. The text may be null.
    static HtmlLabel* create(const char* text, const std::string& fontFile);
    static HtmlLabel* create(const std::string& text, const std::string& fontFile) {
        return create(text.c_str(), fontFile);
    }
    bool initWithString(const char* text, const std::string& fontFile);
    ~HtmlLabel() override;

    virtual void setString(const std::string& text) { setString(text.c_str()); }
    void setString(const char* text) override;
    // With its mark-up.
    const char* getString() const override { return text_.c_str(); }

    // The text wraps at this width and stands in a box of it, centred on x = 0. 0 means neither.
    virtual float getLabelContentWidth() const { return contentWidth_; }
    void setLabelContentWidth(float width);
    // Shows the lines that fit into it; 0 means all.
    virtual float getLabelContentHeight() const { return contentHeight_; }
    void setLabelContentHeight(float height);
    // 0 means no limit. With one, the label is as high as so many lines.
    virtual int getMaxLinesCount() const { return maxLinesCount_; }
    void setMaxLinesCount(float count);

    // The pictures in the text, in their order. They last until the next layout.
    virtual std::vector<engine::Sprite*> getInsertedSprites() const;
    // Each layout finds it out anew.
    virtual TextJustierung getJustierung() const { return justierung_; }
    virtual void setJustierung(TextJustierung justierung) { justierung_ = justierung; }
    // The size that the text takes up. The width is that of the widest layout of this text.
    virtual float getRealLabelHeight() const { return realHeight_; }
    virtual float getRealLabelWidth() const { return realWidth_; }

    // The colour of text outside font tags.
    void setColor(int red, int green, int blue);
    // Covers the whole text and its pictures, until the next layout.
    void setColor(engine::Color color) override;
    void setOpacity(std::uint8_t opacity) override;
    void updateDisplayedOpacity(std::uint8_t parentOpacity) override { setOpacity(parentOpacity); }
    // The label hands its opacity down in any case.
    void setCascadeOpacityEnabled(bool) override {}
    void setOpacityModifyRGB(bool on) override;

    // Both place the label on whole units.
    void setPosition(engine::Point position) override;
    void setAnchorPoint(engine::Point anchor) override;
    void setShaderProgram(engine::ShaderProgram* program) override;

    // Characters, not bytes.
    static int getUtf8StringLen(const std::string& text);
    // The character at the byte position, which moves on behind it.
    static unsigned updateForUtf8(const std::string& text, std::size_t& position);

private:
    struct Picture {
        std::size_t position;
        engine::FontCharacter shape;
        engine::Ref<engine::Sprite> sprite;
    };
    struct Letter {
        std::size_t position;
        unsigned code;
        // Null for a line break and for what the font lacks: those take no room.
        const engine::FontCharacter* shape = nullptr;
        // Null for a character.
        engine::Sprite* picture = nullptr;
    };

    void createFontChars();
    void insertPictures(const std::vector<HtmlText::Picture>& pictures);
    std::vector<Letter> readLetters(const std::string& text) const;
    const engine::FontCharacter* getFontCharConfig(unsigned code) const;
    int kerningAmountForFirst(unsigned first, unsigned second) const;
    static bool mayEndLine(const std::vector<Letter>& letters, std::size_t blank);
    void wrapText(std::vector<Letter>& letters) const;
    std::vector<int> getStartXPoses(const std::vector<Letter>& letters) const;
    int countShownLines(int linesOfText) const;
    // Gives the label's content size.
    engine::Size placeLetters(const std::vector<Letter>& letters, const HtmlText& html);
    engine::Sprite* glyphAt(std::size_t position, const engine::Rect& rect);
    void hideGlyphs(std::size_t from, std::size_t to);
    void applyColorAndOpacityForChar(engine::Sprite* sprite, engine::Color color) const;

    std::string text_;
    engine::Ref<engine::FontConfiguration> font_;
    engine::Ref<engine::SpriteBatch> glyphBatch_;
    // In the batch, by the byte position of their character; null where there was none yet.
    std::vector<engine::Sprite*> glyphs_;
    std::vector<Picture> pictures_;

    engine::Color textColor_;
    float contentWidth_ = 0;
    float contentHeight_ = 0;
    int maxLinesCount_ = 0;
    TextJustierung justierung_ = JustifyLeftInBox;
    float realWidth_ = 0;
    float realHeight_ = 0;
};
