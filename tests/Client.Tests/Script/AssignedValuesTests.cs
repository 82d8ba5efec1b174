/*
 * Runs inside a started game, once from the hub and once in a match, and has Lua assign and read
 * back what C# exposes. The test defines a Lua function `store`, then AssignAndCheck uses
 * reflection to generate one call of it per writable public member. A second script covers values
 * that are set through methods instead of members. Both scripts append the names of failures to
 * the Lua global `wrong`, which is read once at the end, so a single run reports all mismatches.
 */
using System.Reflection;
using Client.App;
using Client.Data;
using Client.Match;
using Client.Presentation;
using Client.Script;

namespace Client.Tests.Script;

/// <summary>Checks that scripts can read back the values that they assign, both in the hub and during a match.</summary>
public sealed class AssignedValuesTests : GameTest
{
    /// <summary>Lua expressions for a value that differs from the <c>current</c> one.</summary>
    private static readonly Dictionary<Type, string> s_differentValues = new()
    {
        [typeof(bool)] = "not current", [typeof(string)] = "'stored'", [typeof(long)] = "current == 7 and 8 or 7",
        [typeof(int)] = "current == 7 and 8 or 7", [typeof(byte)] = "current == 7 and 8 or 7", [typeof(short)] = "current == 7 and 8 or 7", [typeof(float)] = "current == 7 and 8 or 7",
    };

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AssignedValuesCanBeReadBack(bool inMatch)
    {
        RestartHandler.EnsurePersistentObjects();
        Game.RunFrames(2);
        Game.Load(inMatch ? "GameLobby" : "GameLogin");
        RunUntil(() => inMatch ? GameMgr.ins is { GameHasStartForMap: true } : Settings.ins is not null);
        // `store` must exist before the loop below generates calls of it. It puts the old value
        // back after the check, because the members belong to the running game and a changed one
        // could disturb the checks that follow.
        LuaMgr.ins!.Eval("""
            wrong = ''
            function store(name, place, key, other)
              local current = place[key]
              local value = other(current)
              place[key] = value
              if place[key] ~= value then wrong = wrong .. name .. '.' .. key .. ' ' end
              place[key] = current
            end
            """);
        foreach (var type in ScriptBinder.Types.TypesWithLuaTable.Distinct().Where(static type => type.Assembly == typeof(StaticData).Assembly))
        {
            // The Lua expression takes the table in CS and falls back on a global of the same name
            // if CS has none.
            AssignAndCheck(type, $"(CS.{type.Name} or {type.Name})", BindingFlags.Static);
        }
        AssignAndCheck(typeof(PublicData), "CS.PublicData.ins", BindingFlags.Instance);
        // Some expected values are computed: seats 2 to 4 return their own index, seat + 10, but
        // seat 5 returns 1. The quality levels count down, 4 - i, so Low is 3 and Ultimate is 1.
        // DestroyInstance comes last since it discards the PublicData object that was checked
        // before.
        LuaMgr.ins.Eval("""
            local function same(name, value, stored)
              if value ~= stored then wrong = wrong .. name .. ' ' end
            end
            local Data, Bridge, Preferences = CS.StaticData, CS.LuaCodeBridge, CS.PreferencesExt
            for seat = 2, 5 do
              Data.SetAIData(seat, seat, 1, 'name', 'character', 1, 9, 5, 'achieve', 3, true, '[7]', seat + 10)
              local bot = Data.GetAIData(seat)
              same('GetAIData', 'name 9 [7]', bot.base_info_name .. ' ' .. bot.base_info_lv .. ' ' .. bot.skinIdsJson)
              same('GetAIConfigIndex', seat < 5 and seat + 10 or 1, Data.GetAIConfigIndex(seat))
            end
            Data.ClearAIData()
            same('ClearAIData', nil, Data.GetAIData(2))
            for _, is_on in ipairs { true, false } do
              Bridge.SettingsChatVoice(is_on)
              Bridge.SettingsFacial(is_on)
              Preferences.SetBool('kept', is_on)
              same('SettingsChatVoice', is_on, Bridge.SettingsGetChatVoice())
              same('SettingsFacial', is_on, Bridge.SettingsGetFacial())
              same('SetBool', is_on, Preferences.GetBool('kept'))
            end
            for i, name in ipairs { 'Low', 'Normal', 'Ultimate' } do
              Bridge['SetSettingsQualityLevel' .. name]()
              same(name, 4 - i, Bridge.SettingsGetQualityLevel())
            end
            CS.PublicData.DestroyInstance()
            same('DestroyInstance', '', CS.PublicData.ins.room_rid)
            """);
        var wrong = LuaMgr.ins.luaState!.Get<string>("wrong");
        Assert.True(wrong == "", wrong);
    }

    private static void AssignAndCheck(Type type, string place, BindingFlags where)
    {
        foreach (var member in type.GetMembers(BindingFlags.Public | where))
        {
            // Constants, read-only fields, methods and properties without a public getter and
            // setter get null and are skipped.
            var kind = member switch
            {
                FieldInfo { IsInitOnly: false, IsLiteral: false } field => field.FieldType,
                PropertyInfo { SetMethod.IsPublic: true, GetMethod.IsPublic: true } property => property.PropertyType,
                _ => null,
            };
            // Types without an entry in s_differentValues are skipped too, as are members that the
            // binder doesn't offer to scripts, since `store` would fail on them.
            if (kind is not null && s_differentValues.TryGetValue(kind, out var other)
                && ScriptBinder.Types.Resolve(type).Find(member.Name, where == BindingFlags.Static) is not null)
            {
                LuaMgr.ins!.Eval($"store('{type.Name}', {place}, '{member.Name}', function(current) return {other} end)");
            }
        }
    }
}
