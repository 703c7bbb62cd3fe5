// Keeps a late response from opening a panel if the player has gone to another page since the
// request, or has closed the window that sent it. The callbacks of DataModule::Ask() are protected
// in this way and can simply open panels. Other code uses this class itself:
//
//   const RequestPage page;                           // when the request is sent
//   const RequestPage::Response response(page);       // when the response arrives
//   UIEmail::Open();                                  // does nothing if the player has left
//
// This applies to pages and windows that close with the tab (see lobby_page.h). All other panels
// open anyway.
#pragma once

class RequestPage {
  public:
    RequestPage();  // remembers the lobby's open page and the window in front of it

    // Exists while the response to the request is handled.
    class Response {
      public:
        explicit Response(const RequestPage& page);
        ~Response();
        Response(const Response&) = delete;

      private:
        const bool outer_;
    };
    // Returns true while a response is handled whose request was sent from a page that the player
    // has left, or from a window that is closed.
    static bool HasPlayerLeft();

  private:
    bool IsLeft() const;

    int page_;    // 0: the lobby was closed
    int window_;  // the window in front of the page; if there was none, the same as page_
};
