#include "kitchen/objects/Machines.h"

#include "frame/basics/Later.h"

void SelfProduceMachine::onClick() {
    onEvent("startWork");
    BaseMachine::onClick();
}

// --- SemiAutoMachine ---------------------------------------------------------------------------------------------

void SemiAutoMachine::bindEvents() {
    bindCycle();
    callbacks.erase("leave_workingFinish");  // the time to spoil runs on, whoever has the product
}

void SemiAutoMachine::onClick() {
    if (state == "empty") onEvent("workStart");
    clickAnim();
}

void SemiAutoMachine::enter_workingFinish() {
    BaseMachine::enter_workingFinish();
    utils::runInNextFrame([self = weak_from_this()] {
        if (const auto machine = std::static_pointer_cast<SemiAutoMachine>(self.lock())) machine->onWorkingFinish();
    });
}

void SemiAutoMachine::onWorkingFinish() {
    if (state != "workingFinish") return;
    currentProduct = getCurProduct();
    if (currentProduct == "0") playInvalidSound();
    handOn(currentProduct, "getProduct", "", productNum);
    onEvent("takeProduct");
}

// --- MultiInputMachine -------------------------------------------------------------------------------------------

void MultiInputMachine::bindEvents() {
    bindCycle("1");
    bindCycle("2");
    callbacks["enter_boiled"] = [this] { enter_boiled(); };
}

void MultiInputMachine::onClick() {
    constexpr std::string_view Finished = "workingFinish";
    if (state.starts_with(Finished)) deliver("getProduct" + state.substr(Finished.size()));
    clickAnim();
}

// --- SimpleDishMachine -------------------------------------------------------------------------------------------

void SimpleDishMachine::setParent(Node& kitchen, const GameData& record) {
    BaseMachine::setParent(kitchen, record);
    updateView("", "empty");
}

void SimpleDishMachine::onClick() {
    currentProduct = getCurProduct();
    if (handOn(currentProduct, "getProduct", "", 1)) onEvent("takeProduct");
}

void SimpleDishMachine::updateView(const std::string&, const std::string& newState) {
    if (spine) spine->setAnimation(1, std::to_string(lv) + (newState == "empty" ? "-1-0" : "-1-2"), true);
}
