#include "net/transport/virtual_conn.h"

#include "engine/tasks/log.h"
#include "net/messages/message.h"
#include "net/messages/wire.h"
#include "net/transport/end_point.h"

VirtualConn::VirtualConn(const IProtocol& protocol, std::shared_ptr<Trelmo::Conn> conn,
                         OnMessage process)
    : protocol_(&protocol), conn_(std::move(conn)), onProcess_(std::move(process)) {}

VirtualConn::VirtualConn(std::shared_ptr<Trelmo::Conn> conn, OnBytes process)
    : conn_(std::move(conn)), onProcessBytes_(std::move(process)) {}

bool VirtualConn::IsAccepted() const {
    return conn_->ID() != 0;
}

int VirtualConn::WaitRecvCount() const {
    return conn_->WaitRecvCount();
}

void VirtualConn::Send(const IRequest& message) {
    std::string bytes{static_cast<char>(message.ServiceID()),
                      static_cast<char>(message.MessageID())};
    AppendTo(bytes, message.Body());
    conn_->Send(bytes);
}

void VirtualConn::Send(std::string_view bytes) {
    conn_->Send(bytes);
}

int VirtualConn::Process() {
    std::string payload;
    const auto received = conn_->Receive(payload);
    if (received == Trelmo::Conn::Received::Closed) closed_ = true;
    if (received != Trelmo::Conn::Received::Body) return 0;
    const auto conn = conn_;  // a copy, because onProcess_ may destroy this object
    if (protocol_) {
        std::shared_ptr<IResponse> message;
        try {
            message = ReadResponse(*protocol_, payload);
        } catch (const std::exception& error) {
            engine::Log::Info("VirtualConn", "closed after an invalid message: {}", error.what());
            conn->Close();
            return 0;
        }
        onProcess_(message);
    } else {
        onProcessBytes_(payload);
    }
    return conn->WaitRecvCount();
}

void VirtualConn::Close() {
    closed_ = true;
    conn_->Close();
}
