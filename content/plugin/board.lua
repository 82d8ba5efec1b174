-- The news board: a page with the server's news, one with a long list of tips, and one about making your own board.
local ask_news = require "nimbra.news"
local translate = require "nimbra.translate"
local nimbra = com.kolvex.nimbra
local UI = EngineApi.UI

local board = {}

-- The panel and its connection to the server while the board is open, and the plug-in's files once they are loaded.
local panel, connection, files

local function find(path, kind)
  return panel.transform:Find(path):GetComponent(kind)
end

local tips = {
  "The last one standing is king.",
  "Throw your weapon when it is empty.",
  "A shield stops nearly everything.",
  "Bananas work both ways.",
  "Jump off somebody's head to get higher.",
  "The edge is closer than it looks.",
}

local function fill_list()
  local list = find("Pages/Content/Tips/Rows", nimbra.LoopScrollRect)
  local source = nimbra.LoopScrollSendIndexSource.Instance
  source:SetCallBack(function(row, index)
    row:Find("Text"):GetComponent(UI.Text).text = ("%d. %s"):format(index + 1, translate(tips[index % #tips + 1]))
  end)
  list.dataSource = source
  list.totalCount = 1000
  list:RefillCells(0, false)
end

function board.open(on_closed)
  board.close()
  board.on_closed = on_closed
  files = files or nimbra.AssetBundle.LoadFromFile(nimbra.Config.PatchPath .. "nimbra")
  panel = EngineApi.Object.Instantiate(files:LoadAsset("board.template"), board.parent, false)
  local texts = panel:GetComponentsInChildren(UI.Text, true)
  for i = 0, texts.Length - 1 do
    local text = texts:GetValue(i)
    text.text = translate(text.text)
  end
  find("Pages/Content/News/Picture", UI.Image).sprite = files:LoadAsset("crown.png")
  find("Pages/Content/News/Hello", UI.Text).text = translate("Hello %s!"):format(board.player or "")

  local news = find("Pages/Content/News/Text", UI.Text)
  connection = ask_news(function(text)
    news.text = translate(not text and "The news is late today." or text == "" and "Nothing new today.\nCome back tomorrow!" or text)
  end)
  fill_list()

  local pages = find("Pages", nimbra.PageView)
  local titles = { [0] = "News", "A thousand tips", "Your own board" }
  local function show_page(page)
    find("Title", UI.Text).text = translate(titles[page])
    for dot = 0, 2 do
      local size = dot == page and 1.3 or 0.8
      panel.transform:Find("Dots/" .. dot).localScale = EngineApi.Vector3(size, size, 1)
    end
  end
  pages.OnPageChanged = show_page
  pages:pageTo(0)
  for page = 0, 2 do
    find("Dots/" .. page, UI.Button).onClick:AddListener(function() pages:pageTo(page) end)
  end
  find("Close", UI.Button).onClick:AddListener(board.close)
  find("Pages/Content/Own/Bye", UI.Button).onClick:AddListener(board.close)

  nimbra.NimbraTween.DOPunchAnchorPos(panel.transform, EngineApi.Vector2(0, 14), 0.4, 6, 0.5, false, "board")
end

function board.close()
  if not panel then
    return
  end
  nimbra.NimbraTween.Kill("board", false)
  EngineApi.Object.Destroy(panel)
  EngineApi.Object.Destroy(connection)
  panel, connection = nil, nil
  board.on_closed()
end

return board
