namespace Client.Player;

/// <summary>Shifts a layer of the scenery in the direction opposite to the player's position on the screen, for a parallax effect.</summary>
public sealed class ForeBackGroundMovement : ScriptBehaviour
{
    [NotCloned]
    public TagPlayerTorso? targetTorso;

    public float maxOffsetX = 0.2f;
    public float maxOffsetY = 0.1f;

    /// <summary>Units a second.</summary>
    public float maxMoveSpeed = 1;

    protected override void Update()
    {
        var fighter = PlayerRootScript.self;
        if (fighter != null && fighter.info.isNotAlive)
        {
            return;
        }
        if (targetTorso == null && fighter != null)
        {
            targetTorso = fighter.GetComponentInChildren<TagPlayerTorso>();
        }
        if (targetTorso == null || Camera.main is not { } camera)
        {
            return;
        }
        var screenPosition = camera.WorldToScreenPoint(targetTorso.transform.position);
        var step = Time.deltaTime * maxMoveSpeed;
        var currentOffset = transform.localPosition;
        transform.localPosition = new Vector3(
            Mathf.MoveTowards(currentOffset.x, GetScreenOffset(screenPosition.x, Screen.width) * maxOffsetX, step),
            Mathf.MoveTowards(currentOffset.y, GetScreenOffset(screenPosition.y, Screen.height) * maxOffsetY, step),
            0);
    }

    /// <summary>From 1 at the left or lower edge of the screen to -1 at the opposite edge.</summary>
    private static float GetScreenOffset(float position, float size) => Math.Clamp((position / size - 0.5f) * -2, -1, 1);
}
