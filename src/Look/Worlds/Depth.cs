namespace Kelthorn.Look;

/// <summary>Layers of a world's scenery, from back to front.</summary>
public enum Depth
{
    /// <summary>The lamp that lights the scene, and the inner sheets of the sky.</summary>
    Sky,
    Far,
    Landmark,

    /// <summary>The outer sheets of the sky. Objects behind them are only visible through their openings.</summary>
    OuterSky,
    Middle,
    Near,
    Nearest,
}
