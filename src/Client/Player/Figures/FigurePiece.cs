using Client.Data;

namespace Client.Player;

/// <summary>
/// A piece that was made for the figures of the menus, in a folder of <c>SkinShow</c> for its body part. Where there is none, figures wear the fighters' piece.
/// </summary>
internal readonly record struct FigurePiece(string Place, GameObject Made)
{
    private const string MainBone = "Bip01";

    /// <summary>How the names of all bones but the main one end.</summary>
    private const string OtherBones = "Bone";

    /// <summary>Tags the parts that take the player's colour.</summary>
    private const string SkinTag = "DefaultSkin";

    public static FigurePiece? Load(WDressInfo info) =>
        Skin3dLoader.ins?.Load<GameObject>(info.Folder, $"{info.Folder}/{info.SkinId}.template", ignore_error: true) is { } template
            ? new(info.Place, Object.Instantiate(template))
            : null;

    /// <summary>Attaches the piece, and returns the attached objects so that they can be removed again.</summary>
    /// <param name="rest">The figure in its rest pose, for which pieces are made.</param>
    public List<GameObject> PutOn(GameObject model, GameObject rest, int skinColor, bool isShowSpecial)
    {
        if (WPlayerMgr.GetMaterialBySkinColor(skinColor) is { } skin)
        {
            foreach (var look in Made.GetComponentsInChildren<Renderer>(true).Where(static look => look.CompareTag(SkinTag)))
            {
                look.sharedMaterial = skin;
            }
        }
        if (Made.transform.Find(MainBone) is { } bones)
        {
            return Join(model.transform, bones);
        }
        if (Made.GetComponent<Animator>() is { } animator)
        {
            animator.enabled = isShowSpecial;
        }
        Hang(MountOf(model, Place) ?? model.transform, MountOf(rest, Place) ?? rest.transform);
        return [Made];
    }

    /// <summary>For pieces with a skeleton of their own: moves what is attached to its bones to the same bones of the figure.</summary>
    private List<GameObject> Join(Transform model, Transform bones)
    {
        var own = model.GetComponentsInChildren<Transform>(true).DistinctBy(static bone => bone.name).ToDictionary(static bone => bone.name);
        var moves = Made.transform.Cast<Transform>().Where(static child => child.name != MainBone && !child.name.EndsWith(OtherBones, StringComparison.Ordinal))
            .Select(child => (Child: child, Bone: model)).ToList();
        Collect(bones);
        foreach (var (child, bone) in moves)
        {
            child.SetParent(bone, false);
        }
        Object.DestroyImmediate(Made);
        return moves.ConvertAll(static move => move.Child.gameObject);

        void Collect(Transform bone)
        {
            foreach (Transform child in bone)
            {
                if (own.ContainsKey(child.name))
                {
                    Collect(child);
                }
                else
                {
                    moves.Add((child, own.GetValueOrDefault(bone.name) ?? model));
                }
            }
        }
    }

    private void Hang(Transform mount, Transform atRest)
    {
        var piece = Made.transform;
        var (place, turn, size, above) = (atRest.InverseTransformPoint(piece.position), Quaternion.Inverse(atRest.rotation) * piece.rotation,
            piece.localScale, atRest.lossyScale);
        piece.SetParent(mount, false);
        (piece.localPosition, piece.localRotation) = (place, turn);
        piece.localScale = new(size.x / above.x, size.y / above.y, size.z / above.z);
    }

    private static Transform? MountOf(GameObject model, string place) =>
        model.GetComponent<WSkeleton>()?.m_Slot?[place].Alive()
        ?? (Enum.TryParse<SkinPartType>(place, out var type) && model.GetComponent<CharacterSkin>()?.amounts is { } mounts && (int)type < mounts.Length
            ? mounts[(int)type].Alive() : null);
}
