-- Which of the player's maps are published. A map keeps its number, however often it is updated.
--
--   Published.GetNumber(id)      the number of one of the player's maps in the gallery; nil if it isn't published
--   Published.Set(id, number)    notes that it was published; returns whether it was before
--   Published.Forget(number)     notes that it isn't published any more
--   Published.Claim(id)          proves to the server that the map is the player's; needed before an update
--   Published.Remove(id, done)   removes one of the player's maps from the gallery; failure is nil, or a word
local Preferences = EngineApi.Preferences

Published = {}

-- Each server has numbers of its own for maps.
local SERVER = "map_server"

local function key(id)
  return "published_" .. Preferences.GetString(SERVER, "") .. "_" .. id
end

-- The name of the setting with the address of the server where the player's key for the map is registered.
local function claimed(id)
  return "claimed_" .. key(id)
end

local function forget(id)
  Preferences.DeleteKey(key(id))
  Preferences.DeleteKey(claimed(id))
end

function Published.GetNumber(id)
  -- Earlier games have stored more behind the number.
  return Preferences.GetString(key(id), ""):match("^%d+")
end

function Published.Set(id, number)
  -- Also loads the changes of other windows.
  Preferences.Save()
  local was_public = Published.GetNumber(id) == number
  -- If a server was reset to older data, it assigns numbers a second time.
  Published.Forget(number)
  Preferences.SetString(key(id), number)
  Preferences.Save()
  return was_public
end

function Published.Forget(number)
  local ids = CS.LocalMaps.All()
  for i = 0, #ids - 1 do
    if Published.GetNumber(ids[i]) == number then
      forget(ids[i])
    end
  end
  Preferences.Save()
  CS.MapMyGalleryRunner.BeginWithNewest()
end

-- Registers the player's key for a published map. The server may not know it yet, because its address has changed or the map is older than these keys; the
-- account that published the map is proof enough.
function Published.Claim(id, done)
  local number = Published.GetNumber(id)
  if number then
    Rpc.request("map.claim", { id = number, key = CS.GuestKeys.Prove(CS.Publishing.KeyOf(id)) }, done)
  end
end

function Published.Remove(id, done)
  Published.Claim(id)
  Rpc.request("map.remove", { key = CS.GuestKeys.Prove(CS.Publishing.KeyOf(id)) }, function(_, failure)
    if failure and failure ~= "gone" then
      done(failure)
      return
    end
    forget(id)
    Preferences.Save()
    CS.MapMyGalleryRunner.BeginWithNewest()
    done()
  end)
end

-- One request at a time, so that those of the player needn't wait behind all of them.
local function claim_from(i, ids)
  local here = CS.ServerAddress.Reached
  while i < #ids and (not Published.GetNumber(ids[i]) or Preferences.GetString(claimed(ids[i]), "") == here) do
    i = i + 1
  end
  if i < #ids then
    Published.Claim(ids[i], function(answer, failure)
      if answer then
        Preferences.SetString(claimed(ids[i]), here)
      end
      if answer or failure == "gone" then
        claim_from(i + 1, ids)
      end
    end)
  end
end

-- Earlier games used the same key for a map on every server. Now each server gets a key of its own, if it supports that.
Events.add("Online", "LOGIN", function(answer)
  Preferences.SetString(SERVER, tostring(answer.store))
  Preferences.Save()
  Rpc.request("map.claim", { id = 0 }, function(_, failure)
    CS.GuestKeys.IsServerEarlier = failure == "unknown"
    if failure == "gone" then
      claim_from(0, CS.LocalMaps.All())
    end
  end)
end)
