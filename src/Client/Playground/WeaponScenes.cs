/*
 * Places the model of each weapon number in a grid with five columns, turned by 180 degrees.
 */
using Client.Data;

namespace Client.Playground;

/// <summary>Shows the models of weapons.</summary>
internal static class WeaponScenes
{
    [PlaygroundScene("weapons", "The models of all weapons.")]
    private static void Models()
    {
        DemoScene.Open(3.4f);
        foreach (var i in WeaponNumbers.All())
        {
            // The integer division gives the row: number 7 is in row 1, column 2, at y = 2.6 and z
            // = 0.
            var position = new Vector3(0, 4.2f - i / 5 * 1.6f, 4.9f - i % 5 * 2.45f);
            var model = Template.Load($"Weapons/{i}/model.template").Instantiate();
            model.transform.SetPositionAndRotation(position, Quaternion.Euler(0, 180, 0));
        }
    }
}
