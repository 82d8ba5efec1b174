-- Which of the player's maps are published. A published map has a number, which stays the same when the map is updated.
--
--   Published.get_number(id)      the number of one of the player's maps in the gallery; nil if it isn't published
--   Published.set(id, number)    notes that it was published; returns whether it was before
--   Published.forget(number)     notes that it isn't published any more
--   Published.claim(id, [done])  proves to the server that the map is the player's; needed before an update
--   Published.remove(id, done)   removes one of the player's maps from the gallery; done gets nil, or why it failed
local Preferences = EngineApi.Preferences

Published = {}

-- The setting with the current server's id. Each server has its own numbers for maps.
local SERVER_KEY = "map_server"

local function get_number_setting(id)
  return "published_" .. Preferences.GetString(SERVER_KEY, "") .. "_" .. id
end

-- The name of the setting that says on which server the map was claimed.
local function get_claim_setting(id)
  return "claimed_" .. get_number_setting(id)
end

local function delete_settings(id)
  Preferences.DeleteKey(get_number_setting(id))
  Preferences.DeleteKey(get_claim_setting(id))
end

function Published.get_number(id)
  -- Earlier versions stored more after the number.
  return Preferences.GetString(get_number_setting(id), ""):match("^%d+")
end

function Published.set(id, number)
  -- Also loads changes that other windows of the game have saved.
  Preferences.Save()
  local was_published = Published.get_number(id) == number
  -- A server that was reset to older data assigns numbers again, so another map may have this one.
  Published.forget(number)
  Preferences.SetString(get_number_setting(id), number)
  Preferences.Save()
  return was_published
end

function Published.forget(number)
  local ids = CS.LocalMaps.All()
  for i = 0, #ids - 1 do
    if Published.get_number(ids[i]) == number then
      delete_settings(ids[i])
    end
  end
  Preferences.Save()
  CS.MapMyGalleryRunner.StartWithNewest()
end

-- Registers the player's key for a published map. The server may not know it yet, because its address has changed or the map is older than these keys. In
-- that case the account that published the map is proof enough.
function Published.claim(id, done)
  local number = Published.get_number(id)
  if number then
    Rpc.request("map.claim", { id = number, key = CS.GuestKeys.Prove(CS.Publishing.GetKey(id)) }, done)
  end
end

function Published.remove(id, done)
  Published.claim(id)
  Rpc.request("map.remove", { key = CS.GuestKeys.Prove(CS.Publishing.GetKey(id)) }, function(_, failure)
    if failure and failure ~= "gone" then
      done(failure)
      return
    end
    delete_settings(id)
    Preferences.Save()
    CS.MapMyGalleryRunner.StartWithNewest()
    done()
  end)
end

-- Sends one request at a time, so that the player's own requests don't have to wait for all of them.
local function claim_all(i, ids)
  local server = CS.ServerAddress.ContactedName
  while i < #ids and (not Published.get_number(ids[i]) or Preferences.GetString(get_claim_setting(ids[i]), "") == server) do
    i = i + 1
  end
  if i < #ids then
    Published.claim(ids[i], function(answer, failure)
      if answer then
        Preferences.SetString(get_claim_setting(ids[i]), server)
      end
      if answer or failure == "gone" then
        claim_all(i + 1, ids)
      end
    end)
  end
end

-- Earlier versions used the same key for a map on every server. Now each server gets a different one, if it supports that.
Events.add("Online", "LOGIN", function(answer)
  Preferences.SetString(SERVER_KEY, tostring(answer.store))
  Preferences.Save()
  -- No map has the number 0: "gone" shows that the server knows the request, "unknown" that it is too old for it.
  Rpc.request("map.claim", { id = 0 }, function(_, failure)
    CS.GuestKeys.IsOldServer = failure == "unknown"
    if failure == "gone" then
      claim_all(0, CS.LocalMaps.All())
    end
  end)
end)
