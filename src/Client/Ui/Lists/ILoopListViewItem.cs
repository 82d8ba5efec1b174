namespace Client.Ui;

/// <summary>A cell of a <see cref="LoopScrollRect"/>, with the layout data that the list stores in it. Indices start at 0.</summary>
public interface ILoopListViewItem
{
    /// <summary>The distance from its middle to that of the view.</summary>
    float DistanceWithViewPortSnapCenter { get; set; }

    /// <summary>The distance from the content's beginning.</summary>
    float StartPosOffset { get; set; }

    /// <summary>Its position within the content.</summary>
    Vector2 ItemOffset { get; set; }

    /// <summary>The frame in which it was last filled.</summary>
    int ItemCreatedCheckFrameCount { get; set; }

    /// <summary>The space after it.</summary>
    float Padding { get; set; }

    RectTransform CachedRectTransform { get; }

    string? ItemPrefabName { get; set; }

    int ItemIndex { get; set; }

    /// <summary>Unique within the list.</summary>
    int ItemId { get; set; }

    /// <summary>Whether the list has assigned <see cref="ItemId"/> and <see cref="ItemPrefabName"/>.</summary>
    bool IsInitHandlerCalled { get; set; }

    LoopScrollRect? ParentListView { get; set; }

    float TopY { get; }

    float BottomY { get; }

    float LeftX { get; }

    float RightX { get; }

    float ItemSize { get; }

    float ItemSizeWithPadding { get; }

    void OnViewShow(int index);

    void OnViewHide();
}
