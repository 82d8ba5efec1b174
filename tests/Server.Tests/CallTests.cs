/*
 * Plays three friends against a real server and looks for anyone who ends up waiting, alone or
 * misinformed. Tables of named actions are combined, completely in one test and at random in
 * another; each Friend sends the requests and keeps what its player would believe from the answers
 * and messages. Settle then delivers everything, and Fault and Misses compare these beliefs among
 * the friends. Faults are collected with the story that led to them and only asserted at the end.
 * The friends are used again for the next story, so Forget and a step of the clock have to
 * separate the stories.
 */
using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Server.Tests;

/// <summary>
/// All combinations of requests that two friends may send at the same moment, while a third one waits for an answer, too. Nobody may be left waiting, or alone
/// in a match, for somebody who isn't coming; and everybody has to be told correctly what the others do.
/// </summary>
public sealed class CallTests : RoomTest
{
    /// <summary>How it begins: Ann and Bob, who have company only in each other, or in Cid.</summary>
    private static readonly (string Name, Action<Friend, Friend, Friend> Begin)[] s_beginnings =
    [
        ("a duel", static (ann, bob, cid) =>
        {
            // Ann waits for Bob and has Cid's question open at the same time, so a yes to Cid
            // competes with her own call.
            ann.Want("match", $$"""{"mode":6,"call":{{bob.Uuid}}}""");
            cid.Want("match", $$"""{"mode":6,"call":{{ann.Uuid}}}""");
        }),
        ("a room", static (ann, bob, cid) =>
        {
            // The creator of a room is content to be there alone, hence isOwn; whoever comes on a
            // call is not.
            ann.Want("create", $$"""{"call":{{bob.Uuid}}}""", isOwn: true);
            cid.Want("match", $$"""{"mode":6,"call":{{bob.Uuid}}}""");
        }),
        ("a knock", static (ann, bob, cid) =>
        {
            ann.Want("create", "{}", isOwn: true);
            bob.Want("knock", $$"""{"uuid":{{ann.Uuid}}}""");
            cid.Want("match", $$"""{"mode":6,"call":{{bob.Uuid}}}""");
        }),
    ];

    /// <summary>
    /// The arguments are the one who acts, the other of the pair, and Cid. An answer without a
    /// matching question does nothing, so all deeds can follow each beginning.
    /// </summary>
    private static readonly (string Name, Action<Friend, Friend, Friend> Do)[] s_deeds =
    [
        ("nothing", static (_, _, _) => { }),
        ("yes", static (who, friend, _) => who.Answer(yes: true, friend)),
        ("yes to Cid", static (who, _, cid) => who.Answer(yes: true, cid)),
        ("no", static (who, friend, _) => who.Answer(yes: false, friend)),
        ("cancel", static (who, _, _) => who.Cancel()),
        ("a search", static (who, _, _) => who.Want("match", """{"mode":1}""", isOwn: true)),
        ("a room", static (who, _, _) => who.Want("create", "{}", isOwn: true)),
        ("a call", static (who, friend, _) => who.Want("match", $$"""{"mode":6,"call":{{friend.Uuid}}}""")),
        ("a lost line", static (who, _, _) => who.Lose()),
    ];

    /// <summary>Further events.</summary>
    private static readonly (string Name, Action<Friend, Friend, Friend> Do)[] s_turns =
    [
        ("hears", static (who, _, _) => who.Hear()),
        ("hears", static (who, _, _) => who.Hear()),
        ("presses again", static (who, _, _) => who.PressAgain()),
        ("a call", static (who, friend, _) => who.Want("match", $$"""{"mode":6,"call":{{friend.Uuid}}}""")),
        ("a room with", static (who, friend, _) => who.Want("create", $$"""{"call":{{friend.Uuid}}}""", isOwn: true)),
        ("a knock", static (who, friend, _) => who.Want("knock", $$"""{"uuid":{{friend.Uuid}}}""")),
    ];

    /// <summary>Any sequence of requests by three friends, with any delay of the messages, and after any earlier event.</summary>
    [Fact]
    public void StoriesEndWell()
    {
        const int Stories = 300;
        List<string> faults = [];
        using Friend ann = new(Server, "Ann"), bob = new(Server, "Bob"), cid = new(Server, "Cid");
        Friend[] all = [ann, bob, cid];
        // Stories have several turns, and a friend without a line couldn't send the next request,
        // so that deed is left out. "hears" is in the list twice and comes up in 2 of 14 turns.
        var turns = s_deeds.Where(static deed => deed.Name != "a lost line").Concat(s_turns).ToArray();
        for (var seed = 0; seed < Stories; seed++)
        {
            // The seed alone determines the story and stands first in its text, so a reported
            // story can be repeated.
            var (random, story) = (new Random(seed), $"{seed}:");
            // Takes 0 to 5 from Ann's quota of missed matches, so that stories also begin with a
            // player who has failed to appear before.
            for (var absences = random.Next(6); absences > 0; absences--)
            {
                Server.Rooms.Quotas.MissedMatches.TryTake(new(IPAddress.Loopback, ann.Uuid));
            }
            for (var left = random.Next(2, 9); left > 0; left--)
            {
                // A new order each turn: the first acts, the second is the friend concerned, and
                // the third takes Cid's part.
                Friend[] who = [.. all.OrderBy(_ => random.Next())];
                var (name, turn) = turns[random.Next(turns.Length)];
                story += $" {who[0].Name} {name} ({who[1].Name}),";
                turn(who[0], who[1], who[2]);
                // Otherwise messages stay undelivered until somebody hears or sends, which gives
                // requests that cross each other.
                if (random.Next(3) == 0)
                {
                    Clock.Advance(TimeSpan.FromSeconds(random.Next(8)));
                    Clock.Ring();
                    story += " time,";
                }
            }
            Settle(all);
            // Whatever is due within 31 seconds happens before the verdict, and the second Settle
            // delivers the messages about it.
            Clock.Advance(TimeSpan.FromSeconds(31));
            Settle(all);
            // Fault comes first, and Misses only counts without one. If both are null, the text
            // ends in the space after the name, as in "and Ann ", and is dropped.
            faults.AddRange(all.Select(friend => $"{story} and {friend.Name} {friend.Fault(all) ?? friend.Misses(all)}").Where(static fault => !fault.EndsWith(' ')));
            Array.ForEach(all, static friend => friend.Forget());
            Clock.Advance(TimeSpan.FromSeconds(11));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void ImpatienceEndsNothing()
    {
        using Friend ann = new(Server, "Ann"), bob = new(Server, "Bob"), cid = new(Server, "Cid");
        Friend[] all = [ann, bob, cid];
        ann.Want("match", $$"""{"mode":5,"call":{{bob.Uuid}}}""");
        // Ann now has two questions open, one with Bob and one with Cid; Cid's refusal must not
        // end the one with Bob.
        ann.Want("match", $$"""{"mode":5,"call":{{cid.Uuid}}}""");
        Array.ForEach(all, static friend => friend.Hear());
        Clock.Advance(TimeSpan.FromSeconds(3));
        cid.Answer(yes: false, ann);
        Array.ForEach(all, static friend => friend.Hear());
        // Only three seconds after the refusal, while the other tests wait 11 before friends call
        // each other again. A repeated call this early must neither end Ann's waiting nor withdraw
        // the question to Bob.
        ann.Want("match", $$"""{"mode":5,"call":{{cid.Uuid}}}""");
        Array.ForEach(all, static friend => friend.Hear());
        // The empty place means that her latest request was accepted and is still open; null would
        // mean that it was refused or has ended.
        Assert.True(ann.Place == "", "Ann doesn't wait any more: " + ann.Place);
        Assert.True(bob.IsAsked(ann), "Bob's question is gone");
    }

    [Fact]
    public void NobodyIsLeftBehind()
    {
        List<string> faults = [];
        using Friend ann = new(Server, "Ann"), bob = new(Server, "Bob"), cid = new(Server, "Cid");
        Friend[] all = [ann, bob, cid];
        foreach (var (beginning, begin) in s_beginnings)
        {
            // Nine deeds make 81 pairs; with three beginnings and both orders, that is 486
            // stories.
            foreach (var (first, second) in s_deeds.SelectMany(static first => s_deeds.Select(second => (first, second))))
            {
                // The server handles one request before the other, so each pair is also played
                // with the roles exchanged.
                foreach (var (one, other) in new[] { (ann, bob), (bob, ann) })
                {
                    begin(ann, bob, cid);
                    Array.ForEach(all, static friend => friend.Hear());
                    // Neither knows yet what the other has done.
                    first.Do(one, other, cid);
                    second.Do(other, one, cid);
                    Settle(all);
                    var found = all.Select(friend => $"{friend.Name} {friend.Fault(all)}").Where(static fault => !fault.EndsWith(' '));
                    // When both have said yes, each may look fine alone, for example after being
                    // told that it is over. Together it is still a fault if no two of the three
                    // are in one room.
                    if (ann.HasSaidYes && bob.HasSaidYes && !all.Any(friend => friend.IsInCompany(all)))
                    {
                        found = found.Append("nobody meets");
                    }
                    faults.AddRange(found.Select(fault => $"{beginning}, {one.Name}: {first.Name}, {other.Name}: {second.Name}. So {fault}"));
                    Array.ForEach(all, static friend => friend.Forget());
                    // By now they can invite each other again.
                    Clock.Advance(TimeSpan.FromSeconds(11));
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Delivers all messages, and answers all open questions.</summary>
    private void Settle(params Friend[] all)
    {
        // The server may notice a lost connection a little later.
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.Quotas.Players.Count == all.Count(static friend => !friend.IsLost), TimeSpan.FromSeconds(60)));
        // Hearing a message can make a friend cancel, which causes messages for others, so one
        // round isn't enough. Questions are put away after the second round, and two more rounds
        // deliver the consequences.
        for (var i = 0; i < 4; i++)
        {
            Array.ForEach(all, static friend => friend.Hear());
            Clock.Ring();
            if (i == 1)
            {
                Array.ForEach(all, static friend => friend.PutAway());
            }
        }
    }

    /// <summary>A game and its player. Messages about earlier requests are ignored.</summary>
    private sealed class Friend : IDisposable
    {
        private readonly GameServer _server;
        /// <summary>
        /// The open questions by the asker's number; the value is true for a knock and false for an
        /// invitation, which are answered differently.
        /// </summary>
        private readonly Dictionary<long, bool> _questions = [];
        /// <summary>
        /// The names of those to whom this player has said no. Fault looks here to confirm every
        /// refusal that another friend was told of.
        /// </summary>
        private readonly HashSet<string> _refused = [];
        /// <summary>
        /// The names of those who, according to the server, have said no themselves.
        /// </summary>
        private readonly HashSet<string> _refusers = [];

        /// <summary>The players who are coming, as far as this one was told.</summary>
        private readonly HashSet<string> _coming = [];

        /// <summary>The players whom this one has wanted to meet; 0 stands for anybody else.</summary>
        private readonly HashSet<long> _wanted = [];
        /// <summary>
        /// Messages that were taken from the line but not yet looked at. Want only collects them;
        /// Hear acts on them.
        /// </summary>
        private readonly List<(string Method, string Body)> _news = [];
        private (string Method, string Body, bool IsOwn) _last;
        /// <summary>
        /// Whether the player knows that the latest request is over, by an error, a message or the
        /// player's own cancelling. Without it, having no place is a fault.
        /// </summary>
        private bool _hasHeard;
        private bool _isOwn;
        /// <summary>
        /// The number of the latest request. The server repeats it in messages, so that those about
        /// earlier requests can be told apart.
        /// </summary>
        private int _wish;
        /// <summary>
        /// The number at the start of the story; if it is still the latest, the player has asked
        /// for nothing and can't have a fault of waiting.
        /// </summary>
        private int _firstWish;
        private GatewayGuest _line;

        /// <summary>The room that they go to; "" while they wait for one, null for nowhere.</summary>
        private string? _place;

        public Friend(GameServer server, string name)
        {
            (_server, Name) = (server, name);
            _line = Connect();
            _line.Ask("player", "save", new Protocol { Type = 1, Json = $$"""{"name":"{{name}}"}""" });
        }

        public string Name { get; }

        public string? Place => _place;

        public bool IsAsked(Friend friend) => _questions.ContainsKey(friend.Uuid);

        public long Uuid => _line.Uuid;

        public bool HasSaidYes { get; private set; }

        public bool IsLost { get; private set; }

        /// <param name="isOwn">The player also wants to be there without friends.</param>
        public void Want(string method, string body, bool isOwn = false)
        {
            // Remembered because the request may lead back to the player's own room, which then
            // stays their own, even if this request alone wouldn't make it so.
            var own = _isOwn ? _place : null;
            (_isOwn, _place, _hasHeard, _last) = (isOwn, "", false, (method, body, isOwn));
            // Takes the friend's number from "call" or "uuid". A request without either adds 0,
            // and then Misses no longer expects a meeting with one certain friend.
            _wanted.Add(Regex.Match(body, "\"(?:call|uuid)\":(\\d+)") is { Success: true } friend ? long.Parse(friend.Groups[1].Value) : 0);
            // Puts the number before the closing brace: {"mode":1} becomes {"mode":1,"wish":7},
            // and {} becomes {"wish":7} without a comma. This needs a body with a single closing
            // brace, so without nested objects.
            using var answer = JsonDocument.Parse(_line.Ask(method, body.Replace("}", $"{(body == "{}" ? "" : ",")}\"wish\":{++_wish}}}"))!);
            _hasHeard = answer.RootElement.TryGetProperty("error", out _);
            // Three outcomes: null after an error, the room if the server names one at once, and
            // "" if the player has to wait for an "enter".
            _place = _hasHeard ? null : answer.RootElement.TryGetProperty("vid", out var vid) ? vid.GetString() : "";
            _isOwn |= _place is { Length: > 0 } && _place == own;
            if (_hasHeard)
            {
                _wanted.Add(0);
            }
            // Players who were coming to the last place aren't coming any more.
            _news.AddRange(_line.TakeNews().Where(static news => news.Method != "yes"));
            _coming.Clear();
        }

        public void PressAgain()
        {
            // Somebody who waits or has a room repeats the request, under a new number; after the
            // end of a request there is nothing to repeat.
            if (_place is not null)
            {
                Want(_last.Method, _last.Body, _last.IsOwn);
            }
        }

        public void Answer(bool yes, Friend friend)
        {
            // Removing the question makes sure that it is answered once at most.
            if (!_questions.Remove(friend.Uuid, out var isKnock))
            {
                return;
            }
            var body = $$"""{"uuid":{{friend.Uuid}},"yes":{{(yes ? "true" : "false")}}}""";
            // A yes to an invitation takes the player to another place, so it is a request with a
            // number of its own. A yes to a knock lets the other one in and leaves this player's
            // place alone.
            if (yes && !isKnock)
            {
                Want("answer", body);
                HasSaidYes = true;
                return;
            }
            _line.Ask("answer", body);
            HasSaidYes |= yes;
            _wanted.Add(yes ? friend.Uuid : 0);
            if (!yes)
            {
                _refused.Add(friend.Name);
            }
        }

        /// <summary>The game refuses the question that is still on the screen.</summary>
        public void PutAway()
        {
            // This isn't entered in _refused: if the asker were told that the player has said no,
            // Fault would report it.
            foreach (var question in _questions.Keys.Where(_ => !IsLost))
            {
                _line.Ask("answer", $$"""{"uuid":{{question}},"busy":true}""");
            }
        }

        public void Cancel()
        {
            if (!IsLost)
            {
                (_place, _hasHeard) = (null, true);
                // Somebody who has given up isn't missed by anybody, so Misses must not expect a
                // meeting any more.
                _wanted.Add(0);
                _coming.Clear();
                _line.Ask("cancel", "{}");
            }
        }

        public void Lose()
        {
            // From now on Hear, PutAway and Cancel do nothing, as they would need the line. Only
            // Forget connects the player again.
            IsLost = true;
            _line.Dispose();
        }

        public void Hear()
        {
            if (IsLost)
            {
                return;
            }
            // An answer arrives after all earlier messages.
            _line.Ask("list", "{}");
            _news.AddRange(_line.TakeNews());
            foreach (var (method, body) in _news.ToArray())
            {
                using var news = JsonDocument.Parse(body);
                var name = news.RootElement.TryGetProperty("name", out var told) ? told.GetString()! : "";
                _ = method == "yes" ? _coming.Add(name) : method is "gone" or "no" && _coming.Remove(name);
                // A message without a number counts as one that doesn't concern the latest
                // request.
                var isOfWish = news.RootElement.TryGetProperty("wish", out var wish) && wish.GetInt64() == _wish;
                switch (method)
                {
                    case "invite" or "knock":
                        // The asker's number is in "uuid" for a knock, but in "from" for an
                        // invitation.
                        _questions[news.RootElement.GetProperty(method == "knock" ? "uuid" : "from").GetInt64()] = method == "knock";
                        break;
                    case "gone":
                        _questions.Remove(news.RootElement.GetProperty("uuid").GetInt64());
                        break;
                    // Other reasons than "said", such as a friend who is busy, are no refusal by
                    // the player and aren't held against anybody.
                    case "no" when news.RootElement.TryGetProperty("why", out var why) && why.GetString() == "said":
                        _refusers.Add(news.RootElement.GetProperty("name").GetString()!);
                        break;
                    // Only a player who still waits follows; after cancelling, the place is null
                    // and a late "enter" changes nothing.
                    case "enter" when isOfWish && _place == "":
                        _place = news.RootElement.GetProperty("vid").GetString();
                        break;
                }
                // The end of the latest request makes the player give up, as if they had pressed
                // cancel, which also tells the server. News about older requests must not do that.
                if (method is "gone" or "no" && isOfWish && _place is not null)
                {
                    Cancel();
                }
            }
            _news.Clear();
        }

        /// <summary>Null when everybody is there who should be.</summary>
        public string? Misses(Friend[] all) => _place is not null && all.FirstOrDefault(friend => _coming.Contains(friend.Name) && friend._place != _place) is { } late
            ? $"still believes that {late.Name} is coming"
            : all.FirstOrDefault(friend => _wanted.SetEquals([friend.Uuid]) && friend._wanted.SetEquals([Uuid]) && !IsInCompany(all)) is { } missed
            ? $"doesn't meet {missed.Name}" : null;

        /// <summary>Null when all is well.</summary>
        public string? Fault(Friend[] all) =>
            _refusers.Any(name => !all.Single(friend => friend.Name == name)._refused.Contains(Name)) ? "hears a no that nobody has said"
            : IsLost || _isOwn || _wish == _firstWish ? null
            : _place is null ? _hasHeard ? null : "hears nothing"
            : _place == "" ? "waits for nobody"
            : IsInCompany(all) ? null : "is alone";

        /// <summary>
        /// Two who both wait have the same place, "", but aren't together, so the empty place is
        /// excluded. The count includes this player.
        /// </summary>
        public bool IsInCompany(Friend[] all) => _place is { Length: > 0 } && all.Count(friend => friend._place == _place) > 1;

        /// <summary>Resets the player for the next story.</summary>
        public void Forget()
        {
            // Comes first, while IsLost is still true for a lost line and keeps it from sending
            // there; the next line also needs the old value.
            Cancel();
            _line = IsLost ? Connect() : _line;
            (HasSaidYes, _isOwn, IsLost, _place, _firstWish) = (false, false, false, null, _wish);
            _questions.Clear();
            _refused.Clear();
            _refusers.Clear();
            _coming.Clear();
            // Has to follow Cancel, which has just added 0. The number of the latest request isn't
            // reset, so late messages of this story can't match a request of the next.
            _wanted.Clear();
            _news.Clear();
        }

        public void Dispose() => _line.Dispose();

        private GatewayGuest Connect()
        {
            var line = new GatewayGuest(new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort));
            // The same name is used after a lost line, so the player returns to the same account
            // and the others can still reach them.
            line.Login(Name);
            return line;
        }
    }
}
