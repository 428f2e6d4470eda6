namespace Kelthorn.Look;

/// <summary>How far away a layer of the scenery lies, in the order in which they cover each other.</summary>
public enum Depth
{
    /// <summary>The lamp and the sheets round it.</summary>
    Sky,
    Far,
    Landmark,

    /// <summary>The outer sheets of the sky: what is behind them comes out into the light.</summary>
    Clouds,
    Middle,
    Near,
    Nearest,
}
