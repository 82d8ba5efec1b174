using Client.MapObjects;

namespace Client.Ui;

/// <summary>The island behind the start screen.</summary>
public static class TitleScene
{
    /// <summary>Fills the scene that is being built.</summary>
    public static void Build()
    {
        LevelScenes.AddEmptyLevel().LoadFromJson(ContentFiles.ReadText("Title/island.json") ?? "");
        Template.Load("Title/Title.template").Instantiate();
    }
}
