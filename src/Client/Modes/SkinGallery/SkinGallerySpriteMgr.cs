using Client.Core;

namespace Client.Modes;

/// <summary>The statues of the hall, by the skins that they show. Several may show the same.</summary>
public sealed class SkinGallerySpriteMgr : SceneSingleton<SkinGallerySpriteMgr>
{
    private SkinGallerySpriteController[] _statues = [];

    /// <summary>Finds the current statues.</summary>
    public void ResetSkinGalleryNpcControllers() => _statues = GetComponentsInChildren<SkinGallerySpriteController>();

    public void ForEach(int skin, Action<SkinGallerySpriteController> action)
    {
        foreach (var statue in _statues)
        {
            if (statue != null && statue.CurrentStatueID == skin)
            {
                action(statue);
            }
        }
    }

    protected override void Awake()
    {
        ResetSkinGalleryNpcControllers();
        base.Awake();
    }
}
