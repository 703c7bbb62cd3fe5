/*
 * Chooses by the equipment's part between an icon and a photo of a 3D model, so one EquipPicture
 * can switch between both.
 */
#include "ui/widgets/equip_picture.h"

#include "config/tables/equip_1.h"
#include "data/growth/equip_helper.h"
#include "ui/framework/ui_mgr.h"

void EquipPicture::Show(engine::RawImage& model, engine::Image& icon,
                        const Configs::Equip1& equip) {
    using Configs::EquipPart;
    const bool isPowder = equip.Part == EquipPart::ProteinPowder;
    icon.Object().SetActive(isPowder);
    if (isPowder) {
        UIMgr::SetSprite(icon, EquipHelper::GetEquipIcon(equip.Id));
        model.Object().SetActive(false);
        // Lets go of the photo from an earlier call, such as a racket's.
        return photo_.Release();
    }
    // Parts other than racket and bottle are photographed as shoes.
    photo_.Show(model, EquipHelper::GetEquipUIShowModelPath(equip.Id),
                equip.Part == EquipPart::Racket   ? RTActorType::RacketEquip
                : equip.Part == EquipPart::Bottle ? RTActorType::BottleEquip
                                                  : RTActorType::Shoes);
}
