namespace EngineApi;

/// <summary>A visible object, with its nearest and farthest distance along the view and its sorting order.</summary>
internal readonly record struct RenderItem(Renderer? Renderer, ISortedDrawable? Drawable, float Near, float Far, int Layer, int Order, int Queue, int Index)
{
    /// <summary>Sorts objects before those that cover them.</summary>
    public static int Compare(RenderItem a, RenderItem b)
    {
        var result = a.Layer.CompareTo(b.Layer);
        result = result != 0 ? result : a.Order.CompareTo(b.Order);
        result = result != 0 ? result : a.Queue.CompareTo(b.Queue);
        result = result != 0 ? result : (b.Near + b.Far).CompareTo(a.Near + a.Far);
        return result != 0 ? result : a.Index.CompareTo(b.Index);
    }
}
