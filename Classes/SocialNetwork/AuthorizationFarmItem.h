#pragma once

#include "Classes/Network/Authorization.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/GameButtons/ButtonsProtocol.h"

#include <string>

class Batch;

// The card of one farm in the farm choice. Its origin is its centre.
class AuthorizationFarmItem : public ButtonsProtocol {
public:
    // The other farm is that of the card beside it; undefined when there is none.
    static AuthorizationFarmItem* createWithParams(const NQ::NQAmfCpp& farm, const NQ::NQAmfCpp& otherFarm,
                                                   _AuthorizationType type);
    // Where that farm is: "on this device".
    static std::string getNameReplacedFarm(const NQ::NQAmfCpp& farm);

    void disableButtons() override { buttonsController->setIsActive(false); }
    void enableButtons() override { buttonsController->setIsActive(true); }
    void onPlay(Node*);

    ACCESSORS(NQ::NQAmfCpp, Farm, farm_)
    ACCESSORS(NQ::NQAmfCpp, OtherFarm, otherFarm_)
    ACCESSORS(_AuthorizationType, Type, type_)

    const engine::Ref<ButtonsController> buttonsController{ButtonsController::create(this, true, -999)};

private:
    void initWithParams(const NQ::NQAmfCpp& farm, const NQ::NQAmfCpp& otherFarm, _AuthorizationType type);
    void addDescription(Batch* batch, float padding);
    void addPlayButton(Batch* batch, float padding);
    bool isPlayedNow() const;

    NQ::NQAmfCpp farm_;
    NQ::NQAmfCpp otherFarm_;
    _AuthorizationType type_ = AuthorizationTypeBoundFarms;
};
