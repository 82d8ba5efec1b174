namespace Client.Player;

/// <summary>The ground below a character; in the air, the ground that they have left.</summary>
public sealed class GroundContact
{
    public bool isTouching { get; private set; }

    /// <summary>The point that is nearest to the head.</summary>
    public Vector3 point { get; private set; }

    /// <summary>How fast the ground moves; 0 once the character has left it.</summary>
    public Vector3 velocity { get; private set; }

    /// <summary>True if the ground isn't a loose object.</summary>
    public bool isFirm { get; private set; }

    /// <summary>The distance from the head to the point.</summary>
    public float distance { get; private set; } = 2;

    public void Refresh(Vector3 head, PlayerTerrainCollisionDetector[] detectors)
    {
        isTouching = false;
        var nearest = float.PositiveInfinity;
        foreach (var detector in detectors)
        {
            detector.Refresh();
            var headDistance = (detector.detectPos - head).magnitude;
            if (detector.IsInTerrain && headDistance < nearest)
            {
                nearest = headDistance;
                isTouching = true;
                point = detector.detectPos;
                (velocity, isFirm) = (detector.groundVelocity, detector.isFirm);
            }
        }
        distance = (point - head).magnitude;
    }

    public void OnLeftGround() => velocity = Vector3.zero;
}
