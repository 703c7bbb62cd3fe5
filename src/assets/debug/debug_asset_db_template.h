// The templates of the debug window for the asset database. They are part of the program, so that
// the window works even if no assets are found.
#pragma once

#include <string_view>

inline constexpr std::string_view DebugAssetDBTemplate = R"(
/DebugAssetDB
  Canvas sortingOrder=30000
  DebugAssetDBManager
    popupBtn = @Popup
    debugPopupCanvasGroup = @Popup
    debugWindowCanvasGroup = @Window
    bundleBtn = @Window/Bundles
    assetBtn = @Window/Assets
    closeBtn = @Window/Close
    searchInputField = @Window/Search
    sortDropDown = @Window/Sort
    moreOperateBtn = @Window/More
    moreCanvasGroup = @Window/Operations
    showHiddenBtn = @Window/Operations/ShowHidden
    hideDisplayBtn = @Window/Operations/HideDisplayed
    itemsScrollRect = @Window/Items
    itemsContentRt = @Window/Items/Content
  /Popup
    Rectangle anchorMin=[1, 0.5] anchorMax=[1, 0.5] pivot=[1, 0.5] sizeDelta=[110, 64]
    CanvasGroup
    Image color=#26363DD9 cornerRadius=12
    Button
    /Label
      Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
      Text text=Assets fontSize=24 color=#FFFFFF alignment=MiddleCenter raycastTarget=false
  /Window
    Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
    CanvasGroup
    Image color=#1E2225F2
    /Bundles
      Rectangle anchorMin=[0, 1] anchorMax=[0, 1] pivot=[0, 1] anchoredPosition=[16, -16] sizeDelta=[170, 64]
      Image cornerRadius=8
      Button
      /Label
        Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
        Text text=Bundles fontSize=26 color=#1E2225 alignment=MiddleCenter raycastTarget=false
    /Assets
      Rectangle anchorMin=[0, 1] anchorMax=[0, 1] pivot=[0, 1] anchoredPosition=[202, -16] sizeDelta=[170, 64]
      Image cornerRadius=8
      Button
      /Label
        Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
        Text text=Files fontSize=26 color=#1E2225 alignment=MiddleCenter raycastTarget=false
    /More
      Rectangle anchorMin=[1, 1] anchorMax=[1, 1] pivot=[1, 1] anchoredPosition=[-120, -16] sizeDelta=[130, 64]
      Image color=#4B565C cornerRadius=8
      Button
      /Label
        Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
        Text text=More fontSize=26 color=#FFFFFF alignment=MiddleCenter raycastTarget=false
    /Close
      Rectangle anchorMin=[1, 1] anchorMax=[1, 1] pivot=[1, 1] anchoredPosition=[-16, -16] sizeDelta=[88, 64]
      Image color=#4B565C cornerRadius=8
      Button
      /Label
        Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
        Text text=× fontSize=40 color=#FFFFFF alignment=MiddleCenter raycastTarget=false
    /Items
      Rectangle anchorMin=[0, 0] anchorMax=[1, 1] anchoredPosition=[0, -80] sizeDelta=[-32, -192]
      Image color=#00000040
      Mask
      ScrollView content=@Window/Items/Content movement=Clamped
      /Content
        Rectangle anchorMin=[0, 1] anchorMax=[1, 1] pivot=[0.5, 1] sizeDelta=[0, 0]
    /Search
      Rectangle anchorMin=[0, 1] anchorMax=[1, 1] pivot=[0, 1] anchoredPosition=[16, -96] sizeDelta=[-292, 64]
      Image color=#FFFFFF cornerRadius=8
      InputField label=@Window/Search/Text placeholder=@Window/Search/Hint
      /Hint
        Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[-32, 0]
        Text text=Search fontSize=26 color=#8A979D alignment=MiddleLeft raycastTarget=false
      /Text
        Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[-32, 0]
        Text fontSize=26 color=#1E2225 alignment=MiddleLeft raycastTarget=false richText=false
    /Sort
      Rectangle anchorMin=[1, 1] anchorMax=[1, 1] pivot=[1, 1] anchoredPosition=[-16, -96] sizeDelta=[244, 64]
      Image color=#FFFFFF cornerRadius=8
      DropDown label=@Window/Sort/Text
      /Text
        Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[-32, 0]
        Text fontSize=26 color=#1E2225 alignment=MiddleLeft raycastTarget=false
    /Operations
      Rectangle anchorMin=[1, 1] anchorMax=[1, 1] pivot=[1, 1] anchoredPosition=[-16, -96] sizeDelta=[330, 216]
      CanvasGroup
      Image color=#4B565C cornerRadius=8
      /ShowHidden
        Rectangle anchorMin=[0, 1] anchorMax=[1, 1] pivot=[0.5, 1] anchoredPosition=[0, -16] sizeDelta=[-32, 84]
        Image color=#FFFFFF cornerRadius=8
        Button
        /Label
          Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
          Text fontSize=24 color=#1E2225 alignment=MiddleCenter raycastTarget=false
      /HideDisplayed
        Rectangle anchorMin=[0, 0] anchorMax=[1, 0] pivot=[0.5, 0] anchoredPosition=[0, 16] sizeDelta=[-32, 84]
        Image color=#FFFFFF cornerRadius=8
        Button
        /Label
          Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
          Text fontSize=24 color=#1E2225 alignment=MiddleCenter raycastTarget=false
)";

inline constexpr std::string_view DebugAssetDBItemTemplate = R"(
/Item
  Rectangle anchorMin=[0, 1] anchorMax=[1, 1] pivot=[0.5, 1] sizeDelta=[0, 56]
  Image
  DebugAssetDBItem content=@Text copyBtn=@Copy image=@
  Mask
  /Text
    Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[-32, -20]
    Text fontSize=22 color=#FFFFFF raycastTarget=false richText=false
  /Copy
    Rectangle anchorMin=[1, 1] anchorMax=[1, 1] pivot=[1, 1] anchoredPosition=[-8, -8] sizeDelta=[90, 44]
    Image color=#FFFFFF cornerRadius=8
    Button
    /Label
      Rectangle anchorMin=[0, 0] anchorMax=[1, 1] sizeDelta=[0, 0]
      Text text=Copy fontSize=22 color=#1E2225 alignment=MiddleCenter raycastTarget=false
)";
