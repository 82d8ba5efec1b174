namespace Client.Ui;

/// <summary>A cell of an <see cref="LGrid"/>. It is measured and placed by its upper left corner.</summary>
public interface IRecycleItem
{
    Vector2 GetPosition();

    void SetPosition(float x, float y);

    void Translate(Vector2 position);

    Vector2 GetSize();

    /// <summary>It is new, and begins with this entry.</summary>
    void SetIndex(int index);

    /// <summary>It was idle, and goes on with this entry.</summary>
    void InitFromCache(int index);

    void OnViewShow(int index);

    void OnViewHide(int index);
}
