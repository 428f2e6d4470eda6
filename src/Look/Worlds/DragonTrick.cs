namespace Kelthorn.Look;

/// <summary>Special moves of the volcano's dragon.</summary>
public enum DragonTrick { None, Dive, Loop, Roll }
