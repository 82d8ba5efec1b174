-- Which of the player's maps everybody can play. A map keeps its number, however often it is updated.
--
--   Published.As(id)             the number under which everybody finds one of the player's maps; nil for none
--   Published.Set(id, number)    it has just been published; answers whether it was before
--   Published.Forget(number)     it is no longer public
--   Published.Claim(id)          before it is updated
--   Published.Remove(id, done)   takes one of the player's maps back from everybody; failure is nil, or a word
local Preferences = EngineApi.Preferences

Published = {}

-- Each server has numbers of its own for maps.
local SERVER = "map_server"

local function key(id)
  return "published_" .. Preferences.GetString(SERVER, "") .. "_" .. id
end

function Published.As(id)
  -- Older games have written more behind it.
  return Preferences.GetString(key(id), ""):match("^%d+")
end

function Published.Set(id, number)
  -- Brings what other windows have written, too.
  Preferences.Save()
  local was_public = Published.As(id) == number
  -- A server with older data gives its numbers a second time.
  Published.Forget(number)
  Preferences.SetString(key(id), number)
  Preferences.Save()
  return was_public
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

-- Where the server knows a public map by no key of ours, because it has moved or the map is older than that, the account that published it will do.
function Published.Claim(id)
  local number = Published.As(id)
  if number then
    Rpc.ask("map.claim", { id = number, key = CS.GuestKeys.Prove(CS.Publishing.KeyOf(id)) })
  end
end

function Published.Remove(id, done)
  Published.Claim(id)
  Rpc.ask("map.remove", { key = CS.GuestKeys.Prove(CS.Publishing.KeyOf(id)) }, function(_, failure)
    if failure and failure ~= "gone" then
      done(failure)
      return
    end
    Preferences.DeleteKey(key(id))
    Preferences.Save()
    done()
  end)
end

-- Earlier games have told every server the same of a map. Where it can be known by a key for one server alone, it is so from now on. Earlier servers
-- can't do that.
Events.add("Online", "LOGIN", function(answer)
  Preferences.SetString(SERVER, tostring(answer.store))
  Preferences.Save()
  Rpc.ask("map.claim", { id = 0 }, function(_, failure)
    CS.GuestKeys.IsServerEarlier = failure == "unknown"
    if failure == "gone" then
      local ids = CS.LocalMaps.All()
      for i = 0, #ids - 1 do
        Published.Claim(ids[i])
      end
    end
  end)
end)
