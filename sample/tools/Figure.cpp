/*
 * Turns the lines of a figure into a skeleton as JSON, an atlas and one packed picture. drawFigure
 * sets up _figure and runs the block; handleFigure sorts the lines within it into bones, parts and
 * animations, and needs _figure to be there. Parts are drawn on a canvas of their own and stored
 * as looks with their pixels, while animations are stored as finished JSON text. Bones and looks
 * stay in the drawing's measure, with y downwards, until json() converts them; the keys of a move
 * are converted as they are read.
 */
#include <sstream>

#include "Painter.h"

using namespace engine;

// A figure is drawn like one picture in its rest pose; each part hangs on a bone that turns about a point of it.
struct Painter::Figure {
    struct Bone {
        std::string name, parent;
        Vec2 at;  // in the drawing
    };
    struct Slot {
        // `shown` is the look it starts with, empty for a hidden slot.
        std::string name, bone, shown;
        bool add = false;
    };
    struct Look {
        std::string slot, name;
        Vec2 center;  // in the drawing
        Vec2 size;
        std::string skin;
        // Names the picture both in the JSON and in the atlas, which is how the two find each
        // other.
        std::string picture() const { return skin + "/" + slot + "/" + name; }
    };

    std::string name;
    Vec2 size;         // of the drawing
    Vec2 origin;       // the point of the drawing where the node stands
    float height = 0;  // of the drawing, that the figure counts as its own: less than all makes it appear larger
    float scale = 1;   // from the drawing to the figure's own measure
    // Pixels for each unit of the drawing. It makes the pictures finer without changing any
    // measure in the JSON.
    float detail = 1;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Look> looks;
    std::vector<NamedPixels> pixels;
    std::vector<std::string> animations;
    bool moving = false;  // its lines are keys, not drawings
    // Of the animation that is being written: by bone or slot, and by what moves.
    using Keys = std::map<std::string, std::map<std::string, std::vector<std::string>>>;
    Keys boneKeys, slotKeys;
    std::vector<std::string> events;

    // Null if there is none. The pointer goes into the vector, so it mustn't be kept while bones
    // are added; the same holds for slot() and its vector.
    const Bone* bone(const std::string& wanted) const {
        const auto found = std::ranges::find(bones, wanted, &Bone::name);
        return found == bones.end() ? nullptr : &*found;
    }
    Slot* slot(const std::string& wanted) {
        const auto found = std::ranges::find(slots, wanted, &Slot::name);
        return found == slots.end() ? nullptr : &*found;
    }
    std::string json() const;
};

namespace {

// The text goes in as it is, so it mustn't hold quotes or backslashes.
std::string quoted(const std::string& text) {
    std::ostringstream result;
    result << '"' << text << '"';
    return result.str();
}

std::string numbers(std::initializer_list<float> values) {
    std::ostringstream text;
    // The position is 0 only before the first value, which therefore gets the bracket, and the
    // later ones a comma.
    for (const float value : values) text << (text.tellp() ? "," : "[") << value;
    return text.str() + "]";
}

// An empty part at the end is dropped: "0.5:" gives one part, which addKeys then refuses as a key.
std::vector<std::string> split(const std::string& text, char at) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, at);) parts.push_back(part);
    return parts;
}

std::string joined(const std::vector<std::string>& parts, const char* between) {
    std::ostringstream text;
    for (const std::string& part : parts) text << (text.tellp() ? between : "") << part;
    return text.str();
}

std::string atlasText(const std::string& file, const Page& page) {
    std::ostringstream text;
    text << "page " << file << "\n";
    for (const Frame& frame : page.frames) {
        const Rect& box = frame.pixels;
        // A rotated frame lies on its side on the page, so its box is turned back to give the
        // upright size.
        const Vec2 size = frame.rotated ? Vec2{box.height, box.width} : Vec2{box.width, box.height};
        // The frame's offset goes from centre to centre, the text wants a corner. With an original
        // width of 100, a cut width of 40 and an offset of 10, x is 50 + 10 - 20 = 40.
        const Vec2 corner{frame.original.width / 2 + frame.offset.x - size.x / 2,
                          frame.original.height / 2 - frame.offset.y - size.y / 2};
        text << frame.name << " xy " << box.x << ',' << box.y << " size " << size.x << ',' << size.y << " orig "
             << frame.original.width << ',' << frame.original.height << " offset " << corner.x << ',' << corner.y
             << (frame.rotated ? " rotate\n" : "\n");
    }
    return text.str();
}

// The box of the pixels that aren't clear, cut out.
Vec2 crop(Pixels& pixels) {
    const auto [left, top, width, height] = visiblePart(pixels);
    Pixels part{width, height, {}};
    for (int y = top; y < top + height; ++y) {
        // Four bytes a pixel. The part is built in full before it replaces the pixels it is read
        // from.
        const auto row = pixels.rgba.begin() + (ptrdiff_t(y) * pixels.width + left) * 4;
        part.rgba.insert(part.rgba.end(), row, row + ptrdiff_t(width) * 4);
    }
    pixels = std::move(part);
    return {float(left), float(top)};
}

}  // namespace

std::string Painter::Figure::json() const {
    // From the drawing, with y downwards, to the figure, with y upwards.
    const auto by = [&](Vec2 distance) { return numbers({distance.x * scale, -distance.y * scale}); };
    std::vector<std::string> boneTexts, slotTexts, skinTexts;
    for (const Bone& it : bones) {
        // The root's parent is empty and not found, so it is placed against the origin and comes
        // out at zero. Others are placed against their parent: with a scale of 0.5, a bone 40
        // above its parent in the drawing gets y 20.
        const Bone* parent = bone(it.parent);
        boneTexts.push_back("{\"name\":" + quoted(it.name) + (parent ? ",\"parent\":" + quoted(it.parent) : "") +
                            ",\"at\":" + by(it.at - (parent ? parent->at : origin)) + "}");
    }
    for (const Slot& it : slots) {
        slotTexts.push_back("{\"name\":" + quoted(it.name) + ",\"bone\":" + quoted(it.bone) +
                            ",\"attachment\":" + quoted(it.shown) + (it.add ? ",\"add\":true}" : "}"));
    }
    std::map<std::string, std::map<std::string, std::vector<std::string>>>
        skins;  // their slots, and the looks of those
    // Looks come in the order they were drawn, but a skin and a slot may each appear only once as
    // a key, so they are gathered first.
    for (const Look& look : looks) {
        // drawPart adds the slot, with a bone it has checked, before any look of it, so neither
        // search here comes back empty.
        const Slot& holder = *std::ranges::find(slots, look.slot, &Slot::name);
        skins[look.skin][look.slot].push_back(quoted(look.name) + ":{\"picture\":" + quoted(look.picture()) +
                                              ",\"at\":" + by(look.center - bone(holder.bone)->at) +
                                              ",\"size\":" + numbers({look.size.x * scale, look.size.y * scale}) + "}");
    }
    for (const auto& [skin, dressed] : skins) {
        std::vector<std::string> texts;
        for (const auto& [slot, lookTexts] : dressed)
            texts.push_back(quoted(slot) + ":{" + joined(lookTexts, ",") + "}");
        skinTexts.push_back(quoted(skin) + ":{" + joined(texts, ",\n") + "}");
    }
    std::ostringstream text;
    // The height is the one the figure counts as its own, which may differ from the drawing's.
    text << "{\"skeleton\":{\"width\":" << size.x * scale << ",\"height\":" << height * scale << "},\n\"bones\":["
         << joined(boneTexts, ",\n") << "],\n\"slots\":[" << joined(slotTexts, ",\n") << "],\n\"skins\":{"
         << joined(skinTexts, ",\n") << "},\n\"animations\":{" << joined(animations, ",\n") << "}}\n";
    return text.str();
}

void Painter::drawFigure(const Command& command, const Run& block) {
    _figure = std::make_shared<Figure>();
    Figure& figure = *_figure;
    figure.name = command.text(0);
    figure.size = {command.number(1), command.number(2)};
    // A drawing 400 high with height=100 gets a scale of 0.25; without the option it is 1.
    figure.scale = command.option("height", figure.size.y) / figure.size.y;
    figure.height = command.option("counts", figure.size.y);
    figure.detail = command.option("detail", 1.f);
    figure.origin = {command.option("x", figure.size.x / 2), command.option("y", figure.size.y / 2)};
    // Gives the first bones and parts something to hang on, at the point where the node stands.
    figure.bones.push_back({"root", "", figure.origin});
    block();

    // The block must have run by now, as it fills the figure. The pixels are moved away here, and
    // json() doesn't need them.
    const Page page = pack(std::move(figure.pixels));
    files.push_back({figure.name + ".json", figure.json()});
    files.push_back({figure.name + ".atlas", atlasText(figure.name + ".pvr.ccz", page)});
    files.push_back({figure.name + ".pvr.ccz", textures::encodePacked(page.pixels)});
    _figure.reset();
}

// Returns false for a line that isn't the figure's own, so the caller can deal with it.
bool Painter::handleFigure(const Command& command, const Run& block) {
    Figure& figure = *_figure;
    const std::string& name = command.name();
    // Bones and slots come before shapes of the same name, so such a line is read as keys.
    if (figure.moving && _script.has(name) && !figure.bone(name) && !figure.slot(name)) {
        return false;  // a shape that holds keys
    } else if (figure.moving) {
        addKeys(command);
    } else if (name == "bone") {
        // The parent must come first, so the list always has parents before their children.
        if (!figure.bone(command.text(1))) command.fail("no bone " + command.text(1));
        figure.bones.push_back({command.text(0), command.text(1), {command.number(2), command.number(3)}});
    } else if (name == "part") {
        drawPart(command, block);
    } else if (name == "animation") {
        addAnimation(command, block);
    } else if (name == "alias") {
        // An alias has the name of another animation as its value, in place of an object with
        // keys.
        figure.animations.push_back(quoted(command.text(0)) + ":" + quoted(command.text(1)));
    } else {
        return false;
    }
    return true;
}

void Painter::drawPart(const Command& command, const Run& block) {
    Figure& figure = *_figure;
    const std::string& slot = command.text(0);
    const std::string look = command.option("look", slot);
    // A later part for the same slot only adds a look, perhaps for another skin. Its bone and its
    // `hidden` and `add` options are then not read.
    if (!figure.slot(slot)) {
        if (!figure.bone(command.text(1))) command.fail("no bone " + command.text(1));
        const bool hidden = command.option("hidden", 0.f) != 0;
        figure.slots.push_back({slot, command.text(1), hidden ? "" : look, command.option("add", 0.f) != 0});
    }
    // The canvas is as large as the whole drawing, so that every part can use the drawing's own
    // coordinates; the clear space around it is cut off afterwards.
    _canvas = std::make_unique<Canvas>(int(figure.size.x * figure.detail), int(figure.size.y * figure.detail));
    within({figure.detail, 0, 0, figure.detail, 0, 0}, block);
    Pixels pixels = _canvas->pixels();
    _canvas.reset();
    // Back from pixels to the drawing's measure: with a detail of 2, a cut at 30 and a width of 40
    // give a corner of 15, a size of 20 and a centre of 25.
    const Vec2 corner = crop(pixels) / figure.detail;
    const Vec2 size = Vec2{float(pixels.width), float(pixels.height)} / figure.detail;
    figure.looks.push_back({slot, look, corner + size / 2, size, command.option("skin", std::string("default"))});
    figure.pixels.push_back({figure.looks.back().picture(), std::move(pixels)});
}

void Painter::addAnimation(const Command& command, const Run& block) {
    Figure& figure = *_figure;
    // The keys are shared by all animations of the figure, so those of the one before must go
    // first.
    figure.boneKeys.clear(), figure.slotKeys.clear(), figure.events.clear();
    // While this is set, handleFigure reads lines as keys, so no bone or part can be added inside
    // an animation.
    figure.moving = true;
    block();
    figure.moving = false;
    const auto grouped = [](const Figure::Keys& keys) {
        std::vector<std::string> texts;
        for (const auto& [target, channels] : keys) {
            std::vector<std::string> lines;
            for (const auto& [how, list] : channels) lines.push_back(quoted(how) + ":[" + joined(list, ",") + "]");
            texts.push_back(quoted(target) + ":{" + joined(lines, ",") + "}");
        }
        return "{" + joined(texts, ",") + "}";
    };
    // The length is copied as written and has to be a valid JSON number.
    figure.animations.push_back(quoted(command.text(0)) + ":{\"length\":" + command.text(1) +
                                ",\"bones\":" + grouped(figure.boneKeys) + ",\"slots\":" + grouped(figure.slotKeys) +
                                ",\"events\":[" + joined(figure.events, ",") + "]}");
}

// A line of an animation: what, how, and keys such as 0.5:20 or 1:1.1,0.9. Later lines go on with it.
void Painter::addKeys(const Command& command) {
    Figure& figure = *_figure;
    const std::string& target = command.name();
    const std::string& how = command.text(0);
    const bool ofBone = how == "rotate" || how == "move" || how == "scale" || how == "shear";
    // An event belongs to no part, so its first word may be anything; it isn't stored.
    if (ofBone ? !figure.bone(target) : !figure.slot(target) && how != "event") command.fail("no such part: " + target);
    const std::string ease = command.option("ease", ofBone ? "smooth" : "even");
    std::vector<std::string> keys;
    for (size_t i = 1; i < command.count(); ++i) {
        const std::vector<std::string> key = split(command.text(i), ':');
        if (key.size() != 2) command.fail("a key is time:value, not " + command.text(i));
        // Values for bones go in as bare numbers, those for slots and events as text. "none"
        // becomes the empty name, the same as for a hidden slot.
        std::vector<std::string> values =
            ofBone ? split(key[1], ',') : std::vector{quoted(key[1] == "none" ? "" : key[1])};
        // Distances need the figure's measure and an upward y; turns and factors don't. With a
        // scale of 0.5, "1:10,20" becomes 1, 5, -10.
        if (how == "move" && values.size() == 2) {
            values = {std::to_string(std::stof(values[0]) * figure.scale),
                      std::to_string(-std::stof(values[1]) * figure.scale)};
        }
        // "even" is left out of the key, so a key without an ease means just that.
        keys.push_back("[" + key[0] + "," + joined(values, ",") + (ease == "even" ? "]" : "," + quoted(ease) + "]"));
    }
    // A reference to the list itself, made empty on first use, so that later lines add to it.
    // Nothing sorts the keys by time; they stay as written.
    std::vector<std::string>& earlier = how == "event" ? figure.events
                                        : ofBone       ? figure.boneKeys[target][how]
                                                       : figure.slotKeys[target][how == "look" ? "attachment" : how];
    earlier.insert(earlier.end(), keys.begin(), keys.end());
}
