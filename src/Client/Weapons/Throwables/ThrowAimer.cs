namespace Client.Weapons;

/// <summary>The mark on a character that shows where they would throw.</summary>
public sealed class ThrowAimer : ScriptBehaviour
{
    public void SetColor(Color c)
    {
        if (GetComponentInChildren<SpriteRenderer>(true) is { } sp)
        {
            sp.color = c;
        }
    }
}
