namespace Kelthorn.Look;

public enum ShieldWear { Whole, Damaged, Broken }
