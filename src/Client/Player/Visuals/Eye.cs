namespace Client.Player;

/// <summary>One eye, and the two strokes that replace it when the fighter is hurt or dead.</summary>
[Serializable]
public sealed class Eye
{
    private const float MaxPupilOffset = 0.035f;

    public Transform? ball;
    public Transform? pupil;
    public Transform? upperStroke;
    public Transform? lowerStroke;

    /// <param name="side">-1 for the left eye, 1 for the right one.</param>
    internal void Show(Mood mood, float openness, Vector2 gaze, int side)
    {
        if (ball == null || pupil == null || upperStroke == null || lowerStroke == null)
        {
            return;
        }
        var open = mood is Mood.Calm or Mood.Excited;
        ball.gameObject.SetActive(open);
        upperStroke.gameObject.SetActive(!open);
        lowerStroke.gameObject.SetActive(!open);
        ball.localScale = new Vector3(1, openness, 1);
        var localPosition = pupil.localPosition;
        pupil.localPosition = new Vector3(gaze.x * MaxPupilOffset, gaze.y * MaxPupilOffset * 1.5f, localPosition.z);
        // A cross, or a wedge that points to the nose: > <
        var (angle, apart) = mood == Mood.Dead ? (45f, 0f) : (-62f, 0.05f);
        PlaceStroke(upperStroke, apart, angle * side);
        PlaceStroke(lowerStroke, -apart, -angle * side);
    }

    private static void PlaceStroke(Transform stroke, float height, float angle)
    {
        var localPosition = stroke.localPosition;
        localPosition.y = height;
        stroke.localPosition = localPosition;
        stroke.localRotation = Quaternion.AngleAxis(angle, Vector3.forward);
    }
}
