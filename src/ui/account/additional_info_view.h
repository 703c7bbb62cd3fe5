// A page that asks for the player's gender and birthday:
//
//   AdditionalInfoView::SetActions([](auto& gender, auto& date) { ...; }, nullptr);
//   AdditionalInfoView::Open("", "2001-05-17");
#pragma once

#include <functional>
#include <string>

class AdditionalInfoView {
  public:
    // Receives the player's input. The gender is "MALE" or "FEMALE". The page stays open until
    // Close() is called.
    using Commit = std::function<void(const std::string& gender, const std::string& date)>;
    static void SetActions(Commit onCommit, std::function<void()> onNextTime);

    // Opens the page. `gender` and `date` are the first contents of the input fields. Both can be
    // empty.
    static void Open(const std::string& gender, const std::string& date);
    static void Close();
};
