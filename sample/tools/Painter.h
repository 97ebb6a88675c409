// Draws what a script says: pictures, and figures with their animations.
#pragma once

#include <memory>

#include "Canvas.h"
#include "Script.h"
#include "engine/render/Packer.h"

class Painter {
  public:
    Painter();

    void read(const std::string& file) { _script.read(file); }
    void run();

    std::vector<engine::NamedPixels> pictures;
    struct File {
        std::string name;
        std::string content;
    };
    std::vector<File> files;  // of figures: .json, .atlas and .pvr.ccz; of particles: .plist

  private:
    struct Figure;
    // Which shape draws the frames of a kind.
    struct Pattern {
        std::string kind;
        std::string shape;
        Variables options;
    };
    using Run = Script::Run;
    void handle(const Command& command, const Run& block);
    bool draw(const Command& command, const Run& block);
    void drawPicture(const Command& command, const Run& block);
    void drawByName(const Command& command);
    void writeParticles(const Command& command);
    void callShape(const Command& command);
    std::string wordsOf(const Command& text) const;
    void drawText(const Command& command);
    void drawInFont(const Command& command, const std::u32string& letters);
    void within(const Affine& place, const Run& run);

    void drawFigure(const Command& command, const Run& block);
    bool handleFigure(const Command& command, const Run& block);
    void drawPart(const Command& command, const Run& block);
    void addAnimation(const Command& command, const Run& block);
    void addKeys(const Command& command);

    Color color(const Command& command, const std::string& text) const;
    Brush brush(const Command& command) const;
    std::vector<Vec2> points(const Command& command, size_t from) const;
    float unit() const;  // how long one unit is in pixels

    Script _script;
    Script::Handler _handler;
    std::map<std::string, Color> _colors;
    std::vector<Pattern> _patterns;
    std::unique_ptr<Canvas> _canvas;  // of the picture that is being drawn
    std::shared_ptr<Figure> _figure;  // that is being drawn
    Affine _place;
};
