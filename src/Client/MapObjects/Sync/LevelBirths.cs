using Client.Links;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// What has come into the level since it began, each thing with the host's word that has brought it. Whoever comes late hears that word again for
/// whatever is still there.
/// </summary>
public sealed class LevelBirths(MultiPlayerMgr room) : IPicturePart
{
    private readonly List<(GameObject Thing, Func<MsgStream> Word)> _all = [];

    /// <summary>Who obeys such a word. Nothing else can be told in this way.</summary>
    public static MessageRouter<MultiPlayerMgr> Words { get; } = new(hasAll: true);

    /// <param name="word">As it would have to be said now: the thing may have gone elsewhere.</param>
    public void Note<T>(GameObject thing, Func<T> word)
    {
        _all.RemoveAll(static birth => birth.Thing == null);
        _all.Add((thing, () => BattleMessage.Pack(word())));
    }

    public void Clear() => _all.Clear();

    void IPicturePart.Describe(MMStream to)
    {
        foreach (var (thing, word) in _all)
        {
            if (thing == null)
            {
                continue;
            }
            var message = word();
            var bytes = message.Bytes.ToArray();
            MsgStreamPool.DeAlloc(message);
            if (to.Length + bytes.Length < Statistics.Longest)
            {
                to.WriteByte((byte)bytes.Length);
                to.WriteBytes(bytes);
            }
        }
    }

    void IPicturePart.Learn(MMStream from)
    {
        while (from.ReadByte() is > 0 and var length && from.ReadBytes(length) is { } word)
        {
            room.Past.WhenThere(_ =>
            {
                var message = MsgStream.Create(word, length);
                Words.Route(room, message);
                MsgStreamPool.DeAlloc(message);
            });
        }
    }
}
