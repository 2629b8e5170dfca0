#include "tests/content/Workshop.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

class Reader {
public:
    explicit Reader(std::string data) : data_(std::move(data)) {}

    template <typename Number>
    Number read() {
        Number number{};
        EXPECT_LE(at + sizeof(number), data_.size());
        std::memcpy(&number, data_.data() + at, sizeof(number));
        at += sizeof(number);
        return number;
    }
    std::string text(int width) {
        const std::string text = data_.c_str() + at;
        at += width;
        return text;
    }

    std::size_t at = 0;

private:
    std::string data_;
};

struct Frame {
    int graphic;
    float x, y;
    int scaleX, scaleY, rotationX, rotationY, opacity, visible;
};

}

static Frame readFrame(Reader& file) {
    Frame frame{};
    frame.graphic = file.read<std::int16_t>();
    frame.x = file.read<float>();
    frame.y = file.read<float>();
    for (int* const value : {&frame.scaleX, &frame.scaleY, &frame.rotationX, &frame.rotationY}) {
        *value = file.read<std::int16_t>();
    }
    frame.opacity = file.read<std::uint8_t>();
    frame.visible = file.read<std::uint8_t>();
    return frame;
}

TEST(Skeletons, LayersMoveWithTheirParentFromKeyToKey) {
    const Workshop workshop;
    workshop.write("skeletons/bird.json", R"({
        "box": [-10, 30, 20, 32],
        "anchors": {"arm": [1, 0.25]},
        "layers": [{"graphic": "body", "y": 20}, {"graphic": "arm", "parent": "body", "x": 10, "rotation": 5}],
        "animations": {"wave": {"seconds": 0.5, "moves": {
            "body": [{"at": 0, "rotation": 0}, {"at": 0.25, "rotation": 90, "ease": "linear"}],
            "arm": [{"at": 0, "opacity": 1}, {"at": 0.25, "opacity": 0, "ease": "jump"}]}}}})");
    ASSERT_EQ(workshop.bake().status, 0);

    Reader file(workshop.read("GraphicDump/bird/lib.bin"));
    const int graphics = file.read<std::int32_t>(), animations = file.read<std::int32_t>();
    const int width = file.read<std::int16_t>();
    ASSERT_EQ(file.read<std::int16_t>(), 2);
    EXPECT_EQ(file.text(width), "body");
    EXPECT_EQ(file.read<std::int16_t>(), 50);
    EXPECT_EQ(file.read<std::int16_t>(), 50);
    EXPECT_EQ(file.text(width), "arm");
    EXPECT_EQ(file.read<std::int16_t>(), 100);
    EXPECT_EQ(file.read<std::int16_t>(), 25);
    ASSERT_EQ(file.at, 8u + graphics);

    ASSERT_EQ(file.read<std::int16_t>(), 1);
    EXPECT_EQ(file.text(file.read<std::int16_t>()), "wave");
    // The game raises everything by 15.
    for (const float side : {-10.f, 15.f, 20.f, 32.f}) EXPECT_EQ(file.read<float>(), side);
    ASSERT_EQ(file.read<std::int16_t>(), 2);
    std::vector<Frame> layers[2];
    for (auto& frames : layers) {
        frames.resize(file.read<std::int16_t>());
        for (Frame& frame : frames) frame = readFrame(file);
        ASSERT_EQ(frames.size(), 12u);
    }
    EXPECT_EQ(file.at, 8u + graphics + animations);

    EXPECT_EQ(layers[0][3].rotationX, 4500);
    EXPECT_EQ(layers[0][3].rotationY, 4500);
    EXPECT_EQ(layers[0][11].rotationY, 9000);
    const Frame &start = layers[1][0], &end = layers[1][6];
    EXPECT_EQ(start.graphic, 1);
    EXPECT_FLOAT_EQ(start.x, 10);
    EXPECT_FLOAT_EQ(start.y, 5);
    EXPECT_EQ(start.rotationX, 500);
    // A quarter turn clockwise brings the arm from the right of the body below it.
    EXPECT_NEAR(end.x, 0, 1e-4);
    EXPECT_NEAR(end.y, -5, 1e-4);
    EXPECT_EQ(end.rotationX, 9500);
    EXPECT_EQ(end.scaleX, 100);
    EXPECT_EQ(layers[1][5].opacity, 255);
    EXPECT_EQ(end.opacity + end.visible, 0);
}

TEST(Skeletons, WrongNamesAreFound) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"layers": [{"graphic": "a", "parent": "b"}], "animations": {"x": {}}})", "no layer \"b\""},
        {R"({"layers": [{"graphic": "a", "parent": "a"}], "animations": {"x": {}}})", "its own parent"},
        {R"({"layers": [{"graphic": "a"}], "animations": {"x": {"moves": {"a": [{"at": 0, "z": 1}]}}}})",
         "key frames have no \"z\""},
    };
    for (const auto& [skeleton, message] : cases) {
        const Workshop workshop;
        workshop.write("skeletons/a.json", skeleton);
        EXPECT_NE(workshop.bake().output.find(message), std::string::npos) << skeleton;
    }
}
