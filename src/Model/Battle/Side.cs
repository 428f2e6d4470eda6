namespace Kelthorn.Battle;

/// <summary>Sent as a number: never change one.</summary>
public enum Side : byte { Left = 0, Right = 1, Top = 2 }
