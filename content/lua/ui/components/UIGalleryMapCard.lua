-- A map in the server's gallery, or a backup of one of the player's own. The list reuses its cards for other maps. The id of a row is the map's number in
-- the gallery, or that of the backup.
local Card = Component "UIGalleryMapCard"

local Bridge = CS.LuaCodeBridge

function Card:Awake()
  self:OnClick("", self.PlayOrRestore)
  self:OnClick("Delete", self.Remove)
end

function Card:OnViewShow(index)
  local list = GalleryList
  local row = list.rows[index + 1]
  if row == self.row then
    return
  end
  self.row, self.is_backup = row, list.kind == "cloud"
  self:SetText("Name", (row.creator == 0 or row.name == "") and Translate(row.name ~= "" and row.name or "Unnamed") or row.name)
  self:SetText("Number/Text", "# " .. row.id)
  self:Get("Number"):SetActive(not self.is_backup)
  self:Get("Race"):SetActive(row.race == true)
  self:Get("Delete"):SetActive(list.kind == "mine" or self.is_backup)
  self:Get("Likes"):SetActive(not self.is_backup)
  self:SetText("Likes", "👍 " .. CS.Utils.GetMapInfoLikeShowString(row.like))
  MapPicture.show(self, function(done)
    if self.is_backup then
      Bridge.MapCaptureAsyncGetSpriteBackup(row.url, done, MapPicture.WIDTH, MapPicture.HEIGHT)
    else
      Bridge.MapCaptureAsyncGetSprite(row.state, done, MapPicture.WIDTH, MapPicture.HEIGHT, false)
    end
  end)
end

function Card:OnDestroy()
  MapPicture.release(self)
end

function Card:PlayOrRestore()
  local row = self.row
  if not self.is_backup then
    GalleryList.panel:Play(row.id)
    return
  end
  Dialogs.open {
    title = "Restore this map?", detail = "It will be in your maps as it was when you made the backup.", yes = "Restore", no = "Not now",
    on_yes = function()
      Bridge.MapEditorStartDownloadToLocalMapFile(row.url, row.save_name, function(result)
        ShowToast(result == "ok" and "It's back in your maps" or "It couldn't be restored")
      end)
    end,
  }
end

function Card:Remove()
  local row, list, is_backup = self.row, GalleryList, self.is_backup
  local title, consequence, yes = "Remove it from the gallery?", "Your own map stays.", "Remove"
  if is_backup then
    title, consequence, yes = "Delete this backup?", "The map on this computer stays.", "Delete"
  end
  Dialogs.open {
    title = title, detail = consequence, yes = yes, no = "Keep", is_destructive = true,
    on_yes = function()
      Rpc.request("map.remove", { id = row.id, cloud = is_backup }, function(answer, failure)
        -- It may already have been removed by an earlier request whose answer got lost.
        local is_gone = answer or failure == "gone"
        if not is_gone then
          ShowToast(Online.offline_reason())
        end
        if is_gone and list.kind == "mine" then
          Published.forget(row.id)
        end
        if is_gone and list == GalleryList and list.panel.gameObject then
          list.panel:Reload()
        end
      end)
    end,
  }
end
