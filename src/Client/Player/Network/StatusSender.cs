using Client.Core;
using Client.Data;
using Client.Links;
using Wire.Battle;

namespace Client.Player;

/// <summary>
/// The machine that runs a fighter tells some forty times a second where they are and what they do, and at once what they begin to do. Datagrams get
/// lost, so the next two statuses tell an attack or a jump again.
/// </summary>
internal sealed class StatusSender(SyncablePlayer player, PlayerRootScript fighter)
{
    private const int Repeats = 2;

    /// <summary>What the next status tells about.</summary>
    private (Vector3 Position, Vector3 Direction)? _shot;
    private bool _hasPunch;

    private (FightCode Code, Vector3 Position, Vector3 Direction) _attack = (FightCode.None, default, default);
    private int _repeated;
    private MotivationStatus _toldMoves;
    private MotivationStatus _jump;
    private int _jumpRepeated;
    private float _sendTime;
    private bool _hasStepped;

    private bool HasNews => _hasPunch || _shot is not null || (fighter.motivationStatus & ~_toldMoves) != 0;

    public void NotePunch() => _hasPunch = true;

    public void NoteShot(Vector3 position, Vector3 direction) => _shot = (position, direction);

    public void NoteStep() => _hasStepped = true;

    /// <summary>When all have moved in a frame.</summary>
    public void EndFrame()
    {
        _sendTime += Time.unscaledDeltaTime;
        // Since the last status there must have been a step: without one nobody has walked, and others would see a runner stop again and again.
        if (_hasStepped && (HasNews || _sendTime >= DevConfig.SyncablePlayerStatusNetSyncInterval))
        {
            _sendTime = HasNews ? 0 : _sendTime % DevConfig.SyncablePlayerStatusNetSyncInterval;
            _hasStepped = false;
            Send();
        }
    }

    private void Send()
    {
        var place = player.Mean;
        if (!place.IsVaild())
        {
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_SyncPlayer1);
            return;
        }
        var isLocal = fighter.IsLocal;
        var code = TakeAttack(fighter.aggress.GetAggressStatus());
        var punch = code is not (FightCode.Punch or FightCode.PunchBegan) ? MotivationStatus.Nothing
            : fighter.aggress.IsKick is true ? MotivationStatus.Kick : MotivationStatus.Fist;
        var status = new PlayerStatus(new(place), isLocal ? fighter.StickY : 1, (byte)(TakeMoves() | (int)punch), new(fighter.aggress.aim), code,
            new(_attack.Position), new(_attack.Direction));
        if (isLocal)
        {
            IBattleLink.Live.Send(new OwnStatus(status));
        }
        else
        {
            IBattleLink.Live.Send(new BotStatus((byte)player.id, status));
        }
    }

    /// <summary>A punch waits while there is a shot to tell about.</summary>
    private FightCode TakeAttack(bool hasBegun)
    {
        if (_shot is { } shot)
        {
            (_attack, _shot, _repeated) = ((FightCode.Shot, shot.Position, shot.Direction), null, 0);
        }
        else if (_hasPunch)
        {
            (_attack, _hasPunch, _repeated) = ((FightCode.Punch, default, default), false, 0);
        }
        else if (++_repeated > Repeats)
        {
            _attack = (FightCode.None, default, default);
        }
        return hasBegun ? _attack.Code - 1 : _attack.Code;
    }

    private byte TakeMoves()
    {
        _toldMoves = (MotivationStatus)fighter.PickMotivateType();
        if ((_toldMoves & SyncablePlayer.Jumps) != 0)
        {
            (_jump, _jumpRepeated) = (_toldMoves & SyncablePlayer.Jumps, 0);
            return (byte)_toldMoves;
        }
        var again = ++_jumpRepeated > Repeats ? 0 : (int)_jump << SyncablePlayer.AgainBits;
        return (byte)((int)_toldMoves | again);
    }
}
