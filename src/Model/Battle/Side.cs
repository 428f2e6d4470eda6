namespace Kelthorn.Battle;

/// <summary>The side of the field on which an archer stands. Sent as a number, so never change a value.</summary>
public enum Side : byte { Left = 0, Right = 1, Top = 2 }
