-- Published maps in four lists, and a field to find one by its number.
local Maps = Panel "UIPanelMaps"

local Bridge = CS.LuaCodeBridge
local KINDS = { "new", "top", "mine", "cloud" }
local WORDS = { "New", "👍 Most liked", "By me", "☁ Backups" }
local NOTHING = {
  mine = "You haven't published a map yet. Go and build one!",
  cloud = "The server keeps backups of your maps here. Make one in \"My maps\".",
}
local COLOR, CHOSEN = 1, 3

-- The list that was open last is shown again.
local kind = 1

function Maps:Awake()
  self:OnClick("Sheet/Close", self.Back)
  self:OnClick("Sheet/Play", function()
    local number = self:Get("Sheet/Number", EngineApi.UI.InputField)
    if number.text ~= "" then
      self:Play(number.text)
    else
      number:ActivateInputField()
    end
  end)
  self.list = self:Get("Sheet/List", LGrid)
  self.list:AddListenerPullLoadMore(function() self:LoadNextPage() end)
  self.kinds = self:Get("Sheet/Kinds", TagComponent)
  self.kinds:AddEventCallback(function(chosen)
    kind = chosen
    self:Reload()
  end, nil)
  self:Listen("Online", "LOGIN", self.Reload)
end

-- Notes the player's vote in the list to which they come back.
Events.add("uib", "MAP_JUDGED", function(id, likes)
  for _, row in ipairs(MapList and MapList.rows or {}) do
    if row.id == id then
      row.like = likes
    end
  end
end)

-- MapList outlives the panel: players who come back from a map find the list as they left it.
function Maps:Open(comes_back)
  Online.reconnect()
  if not comes_back or not MapList or #MapList.rows == 0 then
    self:Reload()
    return
  end
  self:ShowKinds()
  MapList.panel = self
  self.list:SetData(#MapList.rows, true)
  self:Get("Sheet/None"):SetActive(false)
  self:Get("Sheet/List", EngineApi.UI.ScrollRect).verticalNormalizedPosition = MapList.scroll_position
end

function Maps:ShowKinds()
  for i, words in ipairs(WORDS) do
    self.kinds:AddTag(i, Utils.GetLangWords(words), i == kind and CHOSEN or COLOR)
  end
  self.kinds:Show()
end

function Maps:Reload()
  self:ShowKinds()
  Bridge.MapCaptureClearAllTask()
  MapList = { kind = KINDS[kind], rows = {}, page = 0, more = true, panel = self }
  self.list:SetData(0, true)
  self:LoadNextPage()
end

-- The next page of the list.
function Maps:LoadNextPage()
  local shelf = MapList
  if not shelf.more then
    self.list:ReFillData(#shelf.rows)
    return
  end
  Rpc.request("map.list", { kind = shelf.kind, page = shelf.page }, function(answer)
    if not self.gameObject or shelf ~= MapList then
      return
    end
    for _, row in ipairs(answer and answer.rows or {}) do
      table.insert(shelf.rows, row)
    end
    -- If there was no answer, the same page is requested again when the player scrolls on.
    if answer then
      shelf.page, shelf.more = shelf.page + 1, answer.more
    end
    self.list:ReFillData(#shelf.rows)
    self:Get("Sheet/None"):SetActive(#shelf.rows == 0)
    self:SetTranslatedText("Sheet/None", answer and (NOTHING[shelf.kind] or "There are no maps yet!") or Online.offline_reason())
  end)
end

-- The map may have been removed since the list was loaded.
function Maps:Play(id)
  MapList.scroll_position = self:Get("Sheet/List", EngineApi.UI.ScrollRect).verticalNormalizedPosition
  Events.fire("ui", "wait", "picked")
  CS.HttpTaskMgr.ins:DownLoadMap(id, function(found)
    Events.fire("ui", "hide_wait", "picked")
    if found == "" then
      ShowToast(Online.me and "There is no map with this number." or Online.offline_reason())
    elseif self.gameObject then
      self:Close(function() Bridge.MapEditorGoMapPreview(id) end)
    end
  end)
end

function Maps:Back()
  self:Close()
end

function Maps:OnDestroy()
  Bridge.MapCaptureClearAllTask()
end
