-- Which of the player's maps everybody can play. A published map never changes, since others keep it: its new state is another one, which takes the
-- place of the one before and its votes.
--
--   Published.As(id)             the number under which everybody finds one of the player's maps; nil for none
--   Published.Set(id, number)    it has just been published; answers whether it was before
--   Published.Forget(number)     its author has taken it back: the next time they publish it anew
local Preferences = EngineApi.Preferences

Published = {}

-- Each server has numbers of its own for maps.
local SERVER = "map_server"

local function server()
  return Preferences.GetString(SERVER, "")
end

local function key(id)
  return "published_" .. server() .. "_" .. id
end

-- Also who has published it: each window of the game is another account, but all have the same maps.
local function read(id)
  return Preferences.GetString(key(id), ""):match("^(%d+) (%d+)")
end

function Published.As(id)
  return (read(id))
end

-- Old states that are still public, each as "NUMBER SUCCESSOR ACCOUNT,".
local function outdated()
  return "outdated_" .. server()
end

local is_asking

-- Takes away what this account has published. The others do the same when they are here.
local function clear_up()
  if is_asking or not Online.me then
    return
  end
  -- Brings what other windows have written, too.
  Preferences.Save()
  local list = outdated()
  for entry, number, successor, account in Preferences.GetString(list, ""):gmatch("((%d+) (%d+) (%d+),)") do
    if account == CS.StaticData.uuid then
      is_asking = true
      Rpc.ask("map.remove", { id = number, successor = successor }, function(_, failure)
        is_asking = false
        if failure ~= "offline" and failure ~= "login" then
          Preferences.Save()
          Preferences.SetString(list, (Preferences.GetString(list, ""):gsub(entry, "", 1)))
          Preferences.Save()
          clear_up()
        end
      end)
      return
    end
  end
end

function Published.Set(id, number)
  Preferences.Save()
  local before, account = read(id)
  Preferences.SetString(key(id), number .. " " .. CS.StaticData.uuid)
  if before then
    Preferences.SetString(outdated(), Preferences.GetString(outdated(), "") .. before .. " " .. number .. " " .. account .. ",")
  end
  Preferences.Save()
  clear_up()
  return before ~= nil
end

function Published.Forget(number)
  local ids = CS.LocalMaps.All()
  for i = 0, #ids - 1 do
    if Published.As(ids[i]) == number then
      Preferences.DeleteKey(key(ids[i]))
    end
  end
  Preferences.Save()
end

Events.add("Online", "LOGIN", function(answer)
  local store = tostring(answer.store)
  if store ~= server() then
    CS.Publishing.ForgetDownloads()
    Preferences.SetString(SERVER, store)
    Preferences.Save()
  end
  clear_up()
end)

Events.add("Net", "RPC_CLIENT_TICK", clear_up)
