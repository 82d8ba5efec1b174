namespace Client.Ui;

/// <summary>Notes on a picture which statue it belongs to.</summary>
public sealed class ControllSpriteShowOrHide : ScriptBehaviour
{
    public int CurrentStatueID { get; set; }
}
