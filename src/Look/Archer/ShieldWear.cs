namespace Kelthorn.Look;

/// <summary>Visible damage to a shield. A broken shield is drawn in pieces.</summary>
public enum ShieldWear { Whole, Damaged, Broken }
