// Keeps a late response from covering the page that the player has opened since the request. The
// callbacks of DataModule::Ask() are protected in this way and can simply open panels. Other code
// uses this class itself:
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
    RequestPage();  // remembers the page of the lobby on which the player is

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
    // has left.
    static bool HasPlayerLeft();

  private:
    int uid_;  // 0: the lobby was closed
};
