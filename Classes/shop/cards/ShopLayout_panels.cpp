// What a tab shows first, over its whole page: chosen gifts, chosen decorations, one shop, one combo pack.
#include "data/goods/Cosmetics.h"
#include "data/town/GameShopDataMgr.h"
#include "data/town/NpcDataMgr.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Language.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/player/Prices.h"
#include "shop/ShopLayout.h"

using namespace shop;

namespace {

// The first place takes a mid card, the others grid cards. Each place is a card's middle: the mid
// card, 0.528 wide at 0.636, ends at 0.9, and the grid card, 0.27 wide at 1.037, begins at 0.902.
// Whoever moves a place has to keep its neighbours clear.
constexpr Vec2 GiftPlaces[] = {{0.636f, 0.501f}, {1.037f, 0.486f}, {1.298f, 0.486f}, {0.507f, 0.159f},
                               {0.768f, 0.159f}, {1.037f, 0.159f}, {1.298f, 0.159f}};
constexpr Vec2 DecorationPlaces[] = {{0.283f, 0.505f}, {0.82f, 0.505f},  {1.229f, 0.486f}, {0.153f, 0.161f},
                                     {0.411f, 0.161f}, {0.694f, 0.161f}, {0.951f, 0.161f}, {1.233f, 0.161f}};
// The first two of DecorationPlaces are spaced for mid boards, so this number and that table
// change together.
constexpr size_t MidDecorations = 2;

constexpr BuyButton PanelButton{{0.478f, 0.101f}, {0.373f, 0.103f}, {0.4f, 0.101f}, {0.581f, 0.103f}};
constexpr Color Rose{229, 80, 113};

// `spec` is taken by value, so a caller can pass a braced list and get it back with both colours
// filled in; a colour or outline already in it is overwritten.
Canvas::Spec colored(Canvas::Spec spec, const std::string& color, const std::string& outline, int width = 2) {
    spec.color = utils::strToColor4B(color);
    spec.outline = {width, utils::strToColor4B(outline)};
    return spec;
}

// The goods' ID is part of the frame name, so a combo pack needs a frame of its own for each part,
// such as one that begins with "ShopLayout_limitedPacks_bg_".
std::string packFrame(const char* part, const Goods& goods) {
    return frameOf("ShopLayout_limitedPacks_" + std::string(part) + "_", goods->ID);
}

void addCountDown(const Canvas& c, const Goods& goods, const ComboPackData& pack) {
    c.picture("restTimeBg", packFrame("timeBg", goods), {.at = {0.365f, 0.475f}, .height = 0.052f});
    Label& label = c.text("restTimeLabel", "活动倒计时：0天15小时20分",
                          {.at = {0.17f, 0.475f},
                           .height = 0.036f,
                           .anchor = LeftMiddle,
                           .color = utils::strToColor4B(pack.restTimeLabelColor),
                           .shrink = 0.42f});
    // This runs again long after the function has returned, so `goods` is copied. `label` is held
    // by address, which works because the timer hangs on that same label.
    const auto tell = [&label, goods](float) {
        label.setText(getLanTextByCode("gui_activityCountDown") + "：" + getGoodsRestTimeStr(goods));
    };
    // Fills the label at once; the timer's first call comes a second later, and until then the
    // placeholder would show.
    tell(0);
    label.schedule("countDown", 1, tell);
    c.picture("tagBg", packFrame("timeIcon", goods), {.at = {0.1f, 0.49f}, .height = 0.125f});
    fittedText(c, "tagLabel", getLanTextByCode("gui_limitTimeSale"),
               colored({.at = {0.1f, 0.49f},
                        .height = 0.036f,
                        .width = 0.09f,
                        .turned = -15,
                        .align = Align::Center,
                        .lineSpacing = -8,
                        .sample = "限时"},
                       pack.tagLabelColor, pack.tagLabelOutline));
}

void addPackPrice(const Canvas& c, const Goods& goods, const ComboPackData& pack) {
    c.text(
        "buyTxt", getLanTextByCode(checkIsOwned(goods) ? "gui_owned" : "gui_Shop_Btn_Buy"),
        colored({.at = PanelButton.textAt, .height = 0.058f, .shrink = 0.11f}, pack.priceColor, pack.priceOutline, 1));
    // For money the unit is written before the amount and the text starts at 0.36. Other
    // currencies put their icon at 0.373 and start the amount at 0.4, to its right.
    const bool forMoney = goods->CurrencyType == Currency::Money;
    const std::string unit = getCurrencyUnit().empty() ? getCurrencySymbol() : getCurrencyUnit();
    c.text("price", (forMoney ? unit : "") + getRealPriceStr(goods, 1),
           colored({.at = {forMoney ? 0.36f : 0.4f, 0.101f}, .height = 0.047f, .anchor = LeftMiddle}, pack.priceColor,
                   pack.priceOutline));
    if (!forMoney) c.item("currencyIcon", getCurrencyIconPath(goods), {.at = PanelButton.iconAt, .height = 0.038f});
}

}  // namespace

Card ShopLayout::createGiftRecommondLayout() {
    const Card panel = newCard(1.437f, 0.704f);
    const Canvas c(*panel);
    // The week card's goods may be null: createWeekCardBigLayout answers that with a blank card of
    // the same size, so nothing has to be checked here.
    c.put("bigCardLayout", createWeekCardBigLayout(getShopInfoById(GoodsId::WeekCard)), {.at = {0.18f, 0.361f}});
    const GoodsList gifts = filterRecommended(getShopInfoByClass(Cate::Gift));
    // The shorter of list and table decides: of ten gifts seven are placed and three left out,
    // while two gifts fill two places.
    for (size_t i = 0; i < std::min(gifts.size(), std::size(GiftPlaces)); ++i) {
        if (i == 0)
            c.put("midCardLayout", createMidCardLayout(gifts[i]), {.at = GiftPlaces[i]});
        else
            c.put("giftGoodsLayout", createGiftGoodsLayout(gifts[i]), {.at = GiftPlaces[i]});
    }
    return panel;
}

Card ShopLayout::createDecorationRecommendLayout() {
    const Card panel = newCard(1.437f, 0.704f);
    GoodsList chosen =
        filterShopInfo(getShopInfoByClass(Cate::Decoration), [](const Goods& goods) { return goods->recommend != 0; });
    // Highest `recommend` first, and equal ones stay in the order they came in: values 1, 3, 0, 3
    // become 3, 3, 1, as the zero was filtered out before. The first two then get the large cards.
    std::ranges::stable_sort(chosen, std::greater(), &AllShopInfoClass::recommend);
    for (size_t i = 0; i < std::min(chosen.size(), std::size(DecorationPlaces)); ++i) {
        Canvas(*panel).put(
            "decorationGoodsLayout" + std::to_string(i),
            i < MidDecorations ? createDecorationGoodsMidLayout(chosen[i]) : createDecorationGoodsLayout(chosen[i]),
            {.at = DecorationPlaces[i]});
    }
    return panel;
}

Card ShopLayout::createRecommondShopLayout(const Goods& goods) {
    const Card panel = newCard(1.563f, 0.679f);
    if (!goods) return panel;
    const int shop = GameShopDataMgr::getInstance()->getIdByTileId(goods->ID);
    // Asked once, while the panel is built. The words on the button and its click both keep this
    // answer, so after a purchase the panel has to be built anew to show it.
    const bool owned = checkIsOwned(goods);
    const Canvas c(*panel);
    c.picture("shopName", languagePicture("ShopLayout_shopname" + std::to_string(shop) + "_Lan"),
              {.at = {0.531f, 0.592f}, .height = 0.166f});
    c.picture("contenBg1", "ShopLayout_rmdShop_contenBg1.png", {.at = {0.365f, 0.306f}, .height = 0.246f});
    fittedText(c, "special", getLanTextByCode("gui_themeSpecial"),
               {.at = {0.059f, 0.387f},
                .height = 0.058f,
                .width = 0.34f,
                .anchor = LeftMiddle,
                .color = Rose,
                .outline = {1, White}});
    c.text("desc", goods->desc,
           {.at = {0.056f, 0.349f},
            .height = 0.042f,
            .anchor = TopLeft,
            .outline = {2, Rose},
            .wrap = 0.34f,
            .sample = "占位"});
    c.item("poster", frameOf("ShopLayout_shopDetail", shop), {.at = {0.539f, 0.307f}, .height = 0.205f});
    c.picture("contenBg2", "ShopLayout_rmdShop_contenBg2.png", {.at = {0.366f, 0.104f}, .height = 0.129f});
    addPurchaseBonus(c, {White, {255, 83, 152}, White, ButtonRed});
    // An owned shop keeps its button, but the click does nothing. `card` is a bare pointer, since
    // the button belongs to the panel and a `Card` in its click would keep the panel alive.
    addBuyButton(
        c, goods, PanelButton, owned,
        [=, this, card = panel.get()] {
            if (!owned) popupBuyGiftLayout(goods, card);
        },
        false);
    c.item("shopIcon", frameOf("tile", goods->ID), {.at = {1.229f, 0.307f}, .height = 0.691215f});
    if (const auto keeper = NpcDataMgr::getInstance()->getDataByShopId(shop)) {
        c.picture("manager", frameOf("npcPortrait", keeper->ID), {.at = {0.883f, 0.15f}, .height = 0.750329f});
        c.text("managerName", getLanTextByCode("gui_exclusiveShopOwner") + "[" + keeper->name + "]",
               {.at = {0.87f, 0.054f}, .height = 0.043f, .outline = {2, {68, 28, 28}}});
    }
    addTileScore(c, goods->ID, {1.382f, 0.068f}, {1.402f, 0.067f}, 0.037f, 2);
    addTileSize(c, goods->ID, {1.395f, 0.034f}, {1.419f, 0.03f}, 0.037f, 1);
    return panel;
}

Card ShopLayout::createRecommondComboPackLayout(const Goods& goods) {
    const Card panel = newCard(1.563f, 0.679f);
    // `goods` is tested before its ID is read, so null goods and goods that are no combo pack both
    // end in the blank panel below.
    const auto pack = goods ? ComboPackDataMgr::getInstance()->getDataById(goods->ID) : nullptr;
    if (!pack) return panel;
    const Canvas c(*panel);
    const auto color = utils::strToColor4B;

    c.picture("colorBg", packFrame("bg", goods), {.at = {0.7755f, 0.35f}, .height = 0.72f});
    c.picture("packName", languagePicture("ShopLayout_limitedPacksName_" + std::to_string(goods->ID) + "_Lan"),
              {.at = {0.42f, 0.6f}, .height = 0.15f});
    if (isTimeLimitGoods(goods)) addCountDown(c, goods, *pack);
    c.picture("contenBg1", packFrame("largeFrame", goods), {.at = {0.365f, 0.306f}, .height = 0.246f});
    fittedText(c, "special", pack->descTitleTxt,
               colored({.at = {0.065f, 0.385f}, .height = 0.052f, .width = 0.39f, .anchor = LeftMiddle},
                       pack->descTitleColor, pack->descTitleOutLine));
    c.text("desc", goods->desc,
           colored({.at = {0.065f, 0.345f},
                    .height = 0.034f,
                    .anchor = TopLeft,
                    .wrap = 0.39f,
                    .sample = "*单价总计106，组合包特惠84占位符呀"},
                   pack->descColor, pack->descOutline));
    c.picture("avatarFrame", packFrame("detail", goods), {.at = {0.575f, 0.306f}, .height = 0.2f});
    c.picture("contenBg2", packFrame("smallFrame", goods), {.at = {0.366f, 0.104f}, .height = 0.129f});
    addPurchaseBonus(c, {color(pack->moreLabelColor), color(pack->moreLabelOutline), color(pack->rewardNumColor),
                         color(pack->rewardNumOutline)});
    // The picture and the text colours are the pack's own, so addBuyButton isn't used: the button
    // is made here, and addPackPrice puts the words and the price at the matching places.
    c.button("buyBtn", packFrame("buyBtn1", goods), {.at = PanelButton.at, .height = 0.087f},
             [=, this, owned = checkIsOwned(goods), card = panel.get()] {
                 if (!owned) popupBuyGiftLayout(goods, card);
             });
    addPackPrice(c, goods, *pack);
    fittedText(c, "tips", getLanTextByCode("gui_shop_limitedPacks_tips"),
               {.at = {0.05f, 0.021f},
                .height = 0.03f,
                .width = 0.66f,
                .anchor = LeftMiddle,
                .font = Fonts::Round,
                .color = {215, 72, 80},
                .outline = {3, White}});

    const auto caption = [&](const char* name, const std::string& text, Vec2 at) {
        fittedText(c, name, text,
                   colored({.at = at, .height = 0.042f, .width = 0.26f}, pack->petNameColor, pack->petNameOutline));
    };
    c.picture("skin", packFrame("mainView2", goods), {.at = {1.1f, 0.36f}, .height = 0.64f});
    c.picture("pet", packFrame("mainView1", goods), {.at = {0.86f, 0.2f}, .height = 0.28f});
    // The ID comes as text. If it is no number, or no pet is found for it, `pet` is null and the
    // fixed name below is shown.
    const std::optional<int> petId = utils::toInt(pack->petID);
    const std::shared_ptr<SkinClass> pet = petId ? getPetInfoById(*petId) : nullptr;
    caption("petName", pet ? pet->name : "避水金睛兽", {0.86f, 0.045f});
    if (const auto theme = ProfileThemeDataMgr::getInstance()->getDataById(pack->profileTheme)) {
        c.picture("profileTheme", packFrame("mainView3", goods), {.at = {1.37f, 0.18f}, .height = 0.19f});
        caption("profileThemeName", theme->name, {1.37f, 0.045f});
    }
    // The particles are added to the shop layout, not to the panel, so they aren't bound to the
    // panel's life, and each building of a pack's panel starts them again.
    celebrateComboPack(goods);
    return panel;
}

void ShopLayout::celebrateComboPack(const Goods& goods) {
    constexpr float Scale = 0.0005f;
    constexpr int FewestFireworks = 6, MostFireworks = 10;
    const Canvas c(*this);
    for (const std::string number : {"1", "2"}) {
        Particles* const petals =
            c.particles("particle" + number, "limitedPacks_210000_ent_Particle_" + number + ".plist",
                        {.at = c.middle() - Vec2{0.2f, 0}, .z = 10, .scale = Scale});
        // One missing file costs only its own petals; the other is still tried.
        if (!petals) continue;
        petals->setRemovesSelf(true);
        // The goods' own flower replaces the picture only if its frame is there; otherwise the
        // petals keep the one that came with their file.
        const std::string own = frameOf("patrical_flower" + number + "_", goods->ID);
        if (frames::has(own)) petals->setPicture(own);
    }
    // The number is drawn once, in the loop's first part: 7 counts down to 1 and makes seven
    // fireworks, each at a random point of the room.
    for (int left = randomInt(FewestFireworks, MostFireworks); left > 0; --left) {
        const Vec2 at{randomFloat(0, c.room().width), randomFloat(0, c.room().height)};
        Particles* const firework =
            c.particles("fireworks", "yanhua01_particle.plist", {.at = at, .z = 12, .scale = Scale});
        // Unlike the petals this gives up at once, as each round loads the same file.
        if (!firework) return;
        firework->settings.blend = Additive;
        firework->setRemovesSelf(true);
    }
}
