-- Translates the board's texts, which are English where they are used, into the player's language.
local chinese = {
  ["News"] = "新闻",
  ["A thousand tips"] = "一千条小窍门",
  ["Your own board"] = "做你自己的公告板",
  ["Hello %s!"] = "你好，%s！",
  ["Nothing new today.\nCome back tomorrow!"] = "今天没有新消息。\n明天再来看看吧！",
  ["The news is late today."] = "今天的新闻迟到了。",
  ["Back to the fun"] = "回去玩",
  ["This board is a plug-in. How to make your own is in content/plugin/README.md."] =
    "这个公告板是一个插件。想自己做一个，请看 content/plugin/README.md。",
  ["The last one standing is king."] = "站到最后的就是王。",
  ["Throw your weapon when it is empty."] = "武器用完了就扔出去。",
  ["A shield stops nearly everything."] = "盾牌几乎什么都能挡住。",
  ["Bananas work both ways."] = "香蕉对谁都有效。",
  ["Jump off somebody's head to get higher."] = "踩着别人的头可以跳得更高。",
  ["The edge is closer than it looks."] = "边缘比看起来更近。",
}

return function(text)
  return com.kolvex.nimbra.DeviceMess.GetLanguage():find "Chinese" and chinese[text] or text
end
