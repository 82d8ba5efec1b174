-- Asks the server for its news. The answer comes some frames later: empty when there are none, nil when the server is away.
local json = require "cjson"
local nimbra = com.kolvex.nimbra

return function(on_done)
  local server = json.decode(nimbra.Config.ServerConfig).gateway[1]
  local socket = nimbra.NimbraSocket.CreateSocket()
  socket.OnConnectedSuccCallback = function()
    socket:Send(json.encode { id = 1, call = "news" })
  end
  socket.OnReceivedCallback = function(text)
    on_done(json.decode(text).text)
    socket:Close()
  end
  socket.OnConnectFailedCallback = function()
    on_done(nil)
  end
  socket:Connect(server.ip, server.port)
  return socket.gameObject
end
