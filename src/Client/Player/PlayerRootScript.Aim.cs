using Client.Weapons;

namespace Client.Player;

/// <content>The mark that shows where he would throw.</content>
public sealed partial class PlayerRootScript
{
    private ThrowAimer? _throwAimer;

    private ThrowAimer? throwAimer => _throwAimer == null ? _throwAimer = GetComponentInChildren<ThrowAimer>(true) : _throwAimer;

    public void SetThrowAimerVisible(bool visible) => throwAimer?.gameObject.SetActive(visible);

    public void SetThrowAimerColor(Color color) => throwAimer?.SetColor(color);
}
