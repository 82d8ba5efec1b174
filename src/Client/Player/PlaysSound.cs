namespace Client.Player;

/// <summary>Plays one of its sounds whenever the effect that it belongs to appears.</summary>
public sealed class PlaysSound : ScriptBehaviour
{
    public AudioClip[] clips = [];

    private bool _hasAppeared;

    protected override void OnEnable() => _hasAppeared = true;

    // Not in OnEnable, since the effect is only moved to its position after that.
    protected override void Update()
    {
        if (_hasAppeared)
        {
            _hasAppeared = false;
            BattleSound.PlayRandom(PlayerRootScript.self, clips, position: transform.position);
        }
    }
}
