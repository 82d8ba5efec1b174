using System.Collections;
using System.Text.Json;
using Google.Protobuf;

namespace Client.Data;

/// <summary>
/// The tables of goods, ranks and rewards, each a protobuf message of its own type. The game comes without them: only updates can bring them.
/// </summary>
public static class DataTables
{
    private static readonly Dictionary<string, MessageParser> s_all = new MessageParser[]
    {
        Tables.battle_coin.tb.Parser, Tables.battle_exp.tb.Parser, Tables.battle_parkour_coin.tb.Parser, Tables.battle_parkour_exp.tb.Parser,
        Tables.coin.tb.Parser, Tables.exp.tb.Parser, Tables.face.tb.Parser, Tables.face_item.tb.Parser, Tables.level_reward.tb.Parser,
        Tables.loginsign.tb.Parser, Tables.map_bag_num.tb.Parser, Tables.rank.tb.Parser, Tables.skins.tb.Parser, Tables.skinshop.tb.Parser,
        Tables.store.tb.Parser,
    }.ToDictionary(static parser => parser.ParseFrom(ByteString.Empty).Descriptor.File.Package);

    /// <summary>If its file is missing or damaged, a table has no rows.</summary>
    public static IMessage Read(string name)
    {
        var parser = s_all[name];
        try
        {
            return parser.ParseFrom(ContentFiles.ReadBytes($"Tables/{name}.bytes") ?? []);
        }
        catch (InvalidProtocolBufferException e)
        {
            Debug.LogError($"Can't read table {name}: {e.Message}");
            return parser.ParseFrom(ByteString.Empty);
        }
    }

    /// <summary>For scripts: the rows as JSON with all their fields, or an empty text for a table that doesn't exist.</summary>
    public static string ReadJson(string name) => s_all.ContainsKey(name) ? JsonSerializer.Serialize(GetFields(Read(name))) : "";

    private static Dictionary<string, object> GetFields(IMessage message) =>
        message.Descriptor.Fields.InFieldNumberOrder().ToDictionary(static field => field.Name, field => field.Accessor.GetValue(message) switch
        {
            IList rows => rows.Cast<IMessage>().Select(GetFields),
            var value => value,
        });
}
