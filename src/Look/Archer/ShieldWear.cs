namespace Kelthorn.Look;

/// <summary>Visible condition of a shield. A broken shield is drawn in pieces.</summary>
public enum ShieldWear { Whole, Damaged, Broken }
