// Asks for the player's gender and birthday, for whoever wants to know:
//
//   AdditionalInfoView::SetActions([](auto& gender, auto& date) { ...; }, nullptr);
//   AdditionalInfoView::Open("", "2001-05-17");
#pragma once

#include <functional>
#include <string>

class AdditionalInfoView {
  public:
    // "MALE" or "FEMALE"; the page stays open until somebody closes it.
    using Commit = std::function<void(const std::string& gender, const std::string& date)>;
    static void SetActions(Commit onCommit, std::function<void()> onNextTime);

    static void Open(const std::string& gender, const std::string& date);
    static void Close();
};
