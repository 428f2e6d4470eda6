namespace Kelthorn.Look;

/// <summary>How much a shield has taken; broken, it is four pieces.</summary>
public enum ShieldWear { Whole, Damaged, Broken }
