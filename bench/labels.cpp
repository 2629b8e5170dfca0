// Makes N labels, gives each a new text many times, and draws them unchanged. Prints microseconds a label.

#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "driver/ProcessorTime.h"
#include "tests/support/GameFiles.h"
#include "tests/support/GlScreen.h"

#include <GLES2/gl2.h>
#include <cstdio>
#include <cstdlib>

using namespace engine;

template <class Work>
static void measure(const char* what, int count, Work work) {
    // Processor time of this thread, so waiting and the work of other threads don't count. With a
    // count of 1000, 0.05 seconds are printed as 50.00.
    const double start = processorSeconds();
    work();
    std::printf("%s %.2f\n", what, (processorSeconds() - start) * 1e6 / count);
}

int main(int argc, char** argv) {
    const int count = argc > 1 ? std::atoi(argv[1]) : 1000;
    constexpr int kTexts = 100;
    constexpr int kFrames = 100;
    useGameFiles(BUILD_FOLDER "/package");
    GlScreen screen;
    const Ref<Node> root = makeRef<Node>();
    // The time for pixels is not the label's.
    root->setScale(0.01f);
    // Bare pointers for the loops below; they are good only while the root keeps its children.
    std::vector<HtmlLabel*> labels;
    // Loads the font and builds the shader.
    screen.draw(HtmlLabel::create("first", "font_default.fnt"));
    measure("create", count, [&] {
        for (int i = 0; i < count; ++i) {
            labels.push_back(HtmlLabel::create("Sunny Meadow", "font_default.fnt"));
            // Nine columns, each label one unit further along than the last: number 10 stands at
            // (100, 10).
            labels.back()->setPosition({static_cast<float>(i % 9 * 100), static_cast<float>(i % 600)});
            root->addChild(labels.back());
        }
    });
    measure("first frame", count, [&] {
        screen.draw(root.get());
        // Waits until the GL commands are carried out, so that their cost doesn't slip into the
        // next measurement.
        glFinish();
    });
    const auto setTexts = [&](const char* what, const char* const(&texts)[2]) {
        measure(what, count * kTexts, [&] {
            // The two texts alternate, so every call brings a text other than the one before it.
            // 1000 labels make 100000 calls, by which the time is divided.
            for (int i = 0; i < kTexts; ++i)
                for (HtmlLabel* const label : labels) label->setString(texts[i % 2]);
        });
    };
    setTexts("setString, a countdown", {"1:20:59", "1:20:58"});
    setTexts("setString, a wish", {"Sunny Meadow", "Green Hollow Farm"});
    setTexts("setString, a price", {"<font color=#ff5527>250</font> <img=gold_coin.png batch=Interface>",
                                    "300 <img=gold_coin.png batch=Interface>"});
    const char* const order = "The miller asks for <font color=#ff5527>three sacks of flour</font> before "
                              "the evening train leaves.<br>He pays 120 <img=gold_coin.png batch=Interface> "
                              "and 2 <img=brill.png batch=Interface> for them.";
    // Set outside the measurement, and kept for the names that follow the paragraph.
    for (HtmlLabel* const label : labels) label->setLabelContentWidth(300);
    // The second text is the first without its opening letter: a different string of nearly the
    // same length and with the same tags.
    setTexts("setString, a paragraph", {order, order + 1});
    setTexts("setString, a name", {"Anna", "Maria"});
    // Takes up whatever the last texts left to be done at drawing, which would otherwise count
    // towards the unchanged frames.
    screen.draw(root.get());
    glFinish();
    measure("unchanged frame", count * kFrames, [&] {
        for (int i = 0; i < kFrames; ++i) screen.draw(root.get());
        glFinish();
    });
    measure("destroy", count, [&] {
        root->removeAllChildren();
        // Inside the measurement, so that objects which the pool still holds are released on its
        // time too.
        drainAutoreleasePool();
    });
}
