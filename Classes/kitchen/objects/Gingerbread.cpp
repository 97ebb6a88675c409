/*
 * Draws a gingerbread as a base picture with its pieces laid on it as children, which are shown or
 * hidden. The visible children are the only record of what has been added; piece ids arrive as the
 * argument of an event, with "," between them. On a tap the combining machine sends its visible
 * pieces to whoever waits for the product, and a plate that gets them shows the same ones.
 */
#include "kitchen/objects/Gingerbread.h"

#include "frame/basics/Strings.h"
#include "kitchen/GameMgr.h"

namespace {

constexpr const char* Base = "machine-207.png";
// Each lies on those before.
constexpr std::array Pieces{"413", "414", "411", "415", "416"};

Sprite& addPiece(Sprite& base, const std::string& id) {
    const auto piece = Sprite::create(GameMgr::getInstance()->piecePicture(id));
    piece->setPosition(base.contentSize().center());
    return *base.addChild(piece, 0, id);
}

Sprite& addGingerbread(Node& kitchen, const char* kind, const GameData& record) {
    Sprite& base =
        GameObject::canvas(kitchen).picture(GameObject::nodeName(kind, record), Base, GameObject::place(record));
    for (const char* const id : Pieces) addPiece(base, id);
    return base;
}

std::vector<std::string> shownPieces(const Node& gingerbread) {
    std::vector<std::string> ids;
    for (const auto& piece : gingerbread.children()) {
        if (piece->isVisible()) ids.push_back(piece->name());
    }
    return ids;
}

void hidePieces(const Node& gingerbread) {
    for (const auto& piece : gingerbread.children()) piece->setVisible(false);
}

// Those that are named; the others stay as they are.
void showPieces(const Node& gingerbread, const std::string& ids) {
    for (const auto& piece : gingerbread.children()) {
        if (utils::listHas(ids, piece->name())) piece->setVisible(true);
    }
}

}  // namespace

void Gingerbread::setParent(Node& kitchen, const GameData& record) {
    setSp(addGingerbread(kitchen, "food", record), record);
}

void Gingerbread::updateView(const std::string&, const std::string&) {
    // "takeProduct" comes without an argument, so serving or dropping clears the pieces; named
    // ones join those already shown.
    if (eventArg.empty()) {
        hidePieces(*sprite);
    } else {
        showPieces(*sprite, eventArg);
    }
    clickAnim();
}

Sprite* Gingerbread::createProductSpr() {
    Sprite* const copy = BaseFood::createProductSpr();
    if (!copy) return nullptr;
    copy->setZ(100);
    // The copy from BaseFood has only the base's frame, so the visible pieces are added anew.
    for (const std::string& id : shownPieces(*sprite)) addPiece(*copy, id);
    return copy;
}

void GingerbreadCombinationMachine::setParent(Node& kitchen, const GameData& record) {
    sprite = addGingerbread(kitchen, "machine", record).shared<Sprite>();
    hidePieces(*sprite);
    scaleFactor = record.scale * height();
}

void GingerbreadCombinationMachine::updateView(const std::string&, const std::string& newState) {
    // Without an argument, a change to any state but "empty" leaves the pieces as they are.
    if (!eventArg.empty()) {
        showPieces(*sprite, eventArg);
    } else if (newState == "empty") {
        hidePieces(*sprite);
    }
}

void GingerbreadCombinationMachine::onClick() {
    constexpr size_t BeforeNumber = std::string_view("working").size();
    currentProduct = getCurProduct();
    if (currentProduct == "0") playInvalidSound();
    // "working2" gives "2" and so "getProduct2"; a state no longer than "working" gives no number.
    const std::string number = state.size() > BeforeNumber ? state.substr(BeforeNumber) : "";
    if (handOn(currentProduct, "getProduct" + number, utils::strVecJoin(shownPieces(*sprite), ","), productNum)) {
        // Must follow the hand-over, since it can hide the pieces from which the list is read.
        onEvent("takeProduct");
    } else {
        clickAnim();
    }
}
