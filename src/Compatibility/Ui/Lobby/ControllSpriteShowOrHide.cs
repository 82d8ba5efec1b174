namespace Client.Ui;

/// <summary>Stores which statue an image belongs to.</summary>
public sealed class ControllSpriteShowOrHide : ScriptBehaviour
{
    public int CurrentStatueID { get; set; }
}
