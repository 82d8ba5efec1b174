using Client.Player;

namespace Client.Presentation;

/// <summary>The cameras of a battle, and what moves them: the level decides whether they stand still, follow, or are dragged.</summary>
internal sealed class BattleCameras
{
    private static readonly Vector3 s_place = new(-10000, 0, 0);

    /// <summary>The objects below "Cameras".</summary>
    public List<GameObject> All { get; } = [];

    public List<IFollow> Followers { get; } = [];

    public List<ParkourCameraSlider> Sliders { get; } = [];

    /// <summary>The kind for the present level has been chosen.</summary>
    public bool IsChosen { get; set; }

    /// <summary>It was chosen for a wide level.</summary>
    public bool IsWide { get; set; }

    public void Find()
    {
        if (All.Count == 0 && GameObject.Find("Cameras") is { } holder)
        {
            foreach (Transform camera in holder.transform)
            {
                All.Add(camera.gameObject);
            }
        }
    }

    /// <summary>Cameras of this kind take over and follow a character; without one the first that they find.</summary>
    public void FollowWith<T>(PlayerRootScript? who) where T : FollowCamera
    {
        Clear();
        Find();
        foreach (var camera in All)
        {
            var follower = camera.AddComponent<T>();
            follower.SetController(who);
            follower.SetHip(who == null ? null : who.hip);
            Followers.Add(follower);
        }
        CheckEdges();
    }

    public void LetSlide()
    {
        Clear();
        Find();
        Sliders.AddRange(All.Select(static camera => camera.AddComponent<ParkourCameraSlider>()));
    }

    /// <summary>Back to the place from which ordinary levels are seen.</summary>
    public void StandStill()
    {
        Clear();
        foreach (var camera in All)
        {
            var follow = camera.GetComponent<Follow>();
            if (follow == null)
            {
                follow = camera.AddComponent<Follow>();
            }
            follow.enabled = true;
            camera.transform.position = s_place;
        }
        (IsChosen, IsWide) = (false, false);
    }

    /// <summary>The level's edges have moved.</summary>
    public void CheckEdges()
    {
        Followers.ForEach(static follower => follower.CheckEdge());
        Sliders.ForEach(static slider => slider.CheckEdge());
    }

    public void SwitchTo(PlayerRootScript who)
    {
        foreach (var follower in Followers)
        {
            follower.SetController(who);
            follower.SetHip(who.hip);
        }
    }

    private void Clear()
    {
        Followers.ForEach(static follower => Object.DestroyImmediate(follower.Attach));
        Followers.Clear();
        Sliders.ForEach(Object.DestroyImmediate);
        Sliders.Clear();
    }
}
