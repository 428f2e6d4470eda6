namespace Kelthorn.Look;

/// <summary>Size and shape of a shield: a small disc, a medium one that tapers downwards, or a tall one with straight sides.</summary>
public enum ShieldForm { Small, Medium, Big }
