-- The server's gallery: published maps in three lists, the backups of the player's own maps, and a field to find a map by its number.
local Gallery = Panel "UIPanelGallery"

local Bridge = CS.LuaCodeBridge
local KINDS = { "new", "top", "mine", "cloud" }
local LABELS = { "New", "👍 Most liked", "By me", "☁ Backups" }
local EMPTY_LIST_TEXTS = {
  mine = "You haven't published a map yet. Go and build one!",
  cloud = "The server keeps backups of your maps here. Make one in \"My maps\".",
}
local TAB_COLOR, SELECTED_TAB_COLOR = 1, 3

-- The index of the selected list, which is kept when the panel closes.
local selected = 1

function Gallery:Awake()
  self:OnClick("Window/Close", self.Back)
  self:OnClick("Window/Play", function()
    local number = self:Get("Window/Number", EngineApi.UI.InputField)
    if number.text ~= "" then
      self:Play(number.text)
    else
      number:ActivateInputField()
    end
  end)
  self.grid = self:Get("Window/List", LGrid)
  self.grid:AddListenerPullLoadMore(function() self:LoadNextPage() end)
  self.tabs = self:Get("Window/Kinds", TagComponent)
  self.tabs:AddEventCallback(function(index)
    selected = index
    self:Reload()
  end, nil)
  self:Listen("Online", "LOGIN", self.Reload)
end

-- Updates the likes of a map after the player's vote, since they come back to this list.
Events.add("uib", "MAP_JUDGED", function(number, likes)
  for _, row in ipairs(GalleryList and GalleryList.rows or {}) do
    if row.id == number then
      row.like = likes
    end
  end
end)

-- GalleryList outlives the panel: players who come back from a map find the list as they left it.
function Gallery:Open(is_returning)
  Online.reconnect()
  if not is_returning or not GalleryList or #GalleryList.rows == 0 then
    self:Reload()
    return
  end
  self:ShowTabs()
  GalleryList.panel = self
  self.grid:SetData(#GalleryList.rows, true)
  self:Get("Window/None"):SetActive(false)
  self:Get("Window/List", EngineApi.UI.ScrollRect).verticalNormalizedPosition = GalleryList.scroll_position
end

function Gallery:ShowTabs()
  for i, label in ipairs(LABELS) do
    self.tabs:AddTag(i, Translate(label), i == selected and SELECTED_TAB_COLOR or TAB_COLOR)
  end
  self.tabs:Show()
end

function Gallery:Reload()
  self:ShowTabs()
  Bridge.MapCaptureClearAllTask()
  GalleryList = { kind = KINDS[selected], rows = {}, page = 0, more = true, panel = self }
  self.grid:SetData(0, true)
  self:LoadNextPage()
end

function Gallery:LoadNextPage()
  local list = GalleryList
  if not list.more then
    self.grid:ReFillData(#list.rows)
    return
  end
  Rpc.request("map.list", { kind = list.kind, page = list.page }, function(answer)
    if not self.gameObject or list ~= GalleryList then
      return
    end
    for _, row in ipairs(answer and answer.rows or {}) do
      table.insert(list.rows, row)
    end
    -- If there was no answer, the same page is requested again when the player scrolls on.
    if answer then
      list.page, list.more = list.page + 1, answer.more
    end
    self.grid:ReFillData(#list.rows)
    self:Get("Window/None"):SetActive(#list.rows == 0)
    self:SetTranslatedText("Window/None", answer and (EMPTY_LIST_TEXTS[list.kind] or "There are no maps yet!") or Online.offline_reason())
  end)
end

-- The map may have been removed since the list was loaded.
function Gallery:Play(number)
  GalleryList.scroll_position = self:Get("Window/List", EngineApi.UI.ScrollRect).verticalNormalizedPosition
  Events.fire("ui", "wait", "chosen_map")
  CS.HttpTaskMgr.ins:DownLoadMap(number, function(downloaded_number)
    Events.fire("ui", "hide_wait", "chosen_map")
    if downloaded_number == "" then
      ShowToast(Online.me and "There is no map with this number." or Online.offline_reason())
    elseif self.gameObject then
      self:Close(function() Bridge.MapEditorGoMapPreview(number) end)
    end
  end)
end

function Gallery:Back()
  self:Close()
end

function Gallery:OnDestroy()
  Bridge.MapCaptureClearAllTask()
end
