namespace EngineApi.UI;

public partial class Image
{
    /// <summary>How a filled image grows. For each method, the numbers of <see cref="fillOrigin"/> are given.</summary>
    public enum FillMethod
    {
        /// <summary>From the left 0, right 1.</summary>
        Horizontal = 0,

        /// <summary>From the bottom 0, top 1.</summary>
        Vertical = 1,

        /// <summary>A quarter turn around a corner: bottom left 0, top left 1, top right 2, bottom right 3.</summary>
        Radial90 = 2,

        /// <summary>Half a turn around the middle of a side: bottom 0, left 1, top 2, right 3.</summary>
        Radial180 = 3,

        /// <summary>A full turn that begins at a side: bottom 0, right 1, top 2, left 3.</summary>
        Radial360 = 4,
    }
}
