namespace Kelthorn.Battle;

/// <summary>Side of the field on which an archer stands. Sent as a number, so existing values must never change.</summary>
public enum Side : byte { Left = 0, Right = 1, Top = 2 }
