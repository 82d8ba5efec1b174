using System.Net;
using System.Security.Cryptography;
using Wire.Battle;

namespace Server;

/// <summary>A place in a room, and who has it.</summary>
internal sealed class Seat(int id, long uuid, bool isBot)
{
    /// <summary>On the way here a machine builds the lobby first, mostly within two. Who takes longer is still let in unless others want the place.</summary>
    public static readonly TimeSpan TimeToCome = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan TokenTime = TimeSpan.FromSeconds(60);

    private TokenOwner _owner = new(IPAddress.None);
    private TimeSpan _tokenBegan;
    private TimeSpan _isLateFrom = TimeSpan.MaxValue;

    public int Id => id;

    public long Uuid => uuid;

    public bool IsBot { get; } = isBot;

    public int Token { get; private set; }

    /// <summary>Until then the token opens the seat.</summary>
    public TimeSpan TokenEnd { get; private set; }

    /// <summary>This player hasn't shown up yet, and the others wait.</summary>
    public bool IsExpected { get; set; } = !isBot;

    public PlayerLink? Link { get; set; }

    /// <summary>The player was here and is gone, and the host plays their fighter.</summary>
    public bool IsAbandoned { get; set; }

    /// <summary>Others needn't wait for a level to see this fighter.</summary>
    public bool HasFighter { get; set; } = isBot;

    public byte Color { get; set; }

    /// <summary>What the player has told of themselves, for those who come when they are gone.</summary>
    public PlayerProfile? Profile { get; set; }

    /// <summary>Plays the level that runs, so the others wait for this machine. Latecomers only watch.</summary>
    public bool IsInLevel { get; set; }

    public bool HasLoaded { get; set; }

    /// <summary>A player who is back watches the host play for them until the next level.</summary>
    public bool Plays => HasLoaded && !IsAbandoned;

    public bool IsHere => Link is not null;

    public bool IsPlayedByHost => IsBot || IsAbandoned;

    /// <summary>For whom it is kept, if they have asked for it.</summary>
    public Asker? Guest { get; private set; }

    public void NewToken(IPAddress owner, TimeSpan now)
    {
        (_owner, _tokenBegan) = (new(owner), now);
        (Token, TokenEnd) = (RandomNumberGenerator.GetInt32(1, int.MaxValue), now + TokenTime);
    }

    /// <summary>A token is good for one entrance, and for another after the line was lost, even if the loss is not known yet.</summary>
    public bool Opens(int token, IPAddress from, TimeSpan now) => token == Token && _owner.Admits(from)
        && (Link is null ? now < TokenEnd : Link.IsSilent(now) || _owner.Is(from) && !_owner.Is(Link.Address));

    /// <summary>Somebody from elsewhere waits at first: if the token was overheard, its owner is on the way, and a match mustn't begin without them.</summary>
    public bool LetsIn(IPAddress from, TimeSpan now) => _owner.Is(from) || now - _tokenBegan >= TimeToCome;

    public void Sit(PlayerLink link, TimeSpan now)
    {
        (Link, IsExpected, TokenEnd, HasFighter) = (link, false, now, IsAbandoned);
        link.Seat = this;
    }

    public void Leave(TimeSpan now)
    {
        Link = null;
        Keep(now);
    }

    public void Keep(TimeSpan now) => TokenEnd = now + TokenTime;

    /// <summary>Somebody has asked for it, and is on the way.</summary>
    /// <param name="isLateFrom">Then others may have it who come instead.</param>
    public void KeepFor(Asker guest, TimeSpan? isLateFrom = null) => (Guest, _isLateFrom) = (guest, isLateFrom ?? TimeSpan.MaxValue);

    public bool IsLate(TimeSpan now) => IsExpected && now >= _isLateFrom;

    /// <summary>The player was to come, or to come back, and didn't.</summary>
    public bool IsForfeit(TimeSpan now) => !IsHere && !IsPlayedByHost && now >= TokenEnd;
}
