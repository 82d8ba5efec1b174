namespace EngineApi.UI;

public partial class Image
{
    /// <summary>Which way a filled image grows. The origins are numbered for each: see the comments.</summary>
    public enum FillMethod
    {
        /// <summary>From the left 0, right 1.</summary>
        Horizontal = 0,

        /// <summary>From the bottom 0, top 1.</summary>
        Vertical = 1,

        /// <summary>A quarter turn around the bottom left 0, top left 1, top right 2, bottom right 3.</summary>
        Radial90 = 2,

        /// <summary>Half a turn around the middle of the bottom 0, left 1, top 2, right 3.</summary>
        Radial180 = 3,

        /// <summary>A full turn that begins at the bottom 0, right 1, top 2, left 3.</summary>
        Radial360 = 4,
    }
}
