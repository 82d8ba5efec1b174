/*
 * Passes visibility and color on to the fighter's throw mark, and does nothing where there is
 * none.
 */
using Client.Weapons;

namespace Client.Player;

/// <content>The mark that shows where the fighter would throw.</content>
public sealed partial class PlayerRootScript
{
    private ThrowAimer? _throwAimer;

    /// <summary>
    /// Searches inactive children too, or a hidden mark couldn't be found and shown.
    /// </summary>
    private ThrowAimer? ThrowAimer => _throwAimer == null ? _throwAimer = GetComponentInChildren<ThrowAimer>(true) : _throwAimer;

    public void SetThrowAimerVisible(bool visible) => ThrowAimer?.gameObject.SetActive(visible);

    public void SetThrowAimerColor(Color color) => ThrowAimer?.SetColor(color);
}
