namespace Client.Player;

/// <summary>On an effect: one of its sounds is heard whenever it appears.</summary>
public sealed class PlaysSound : ScriptBehaviour
{
    public AudioClip[] clips = [];

    private bool _hasAppeared;

    protected override void OnEnable() => _hasAppeared = true;

    // Not in OnEnable, since the effect is moved to its place after that.
    protected override void Update()
    {
        if (_hasAppeared)
        {
            _hasAppeared = false;
            BattleSound.PlayRandom(PlayerRootScript.self, clips, position: transform.position);
        }
    }
}
