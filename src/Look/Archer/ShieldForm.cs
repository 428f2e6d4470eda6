namespace Kelthorn.Look;

/// <summary>A disc, a crest, a tall wall.</summary>
public enum ShieldForm { Small, Medium, Big }
