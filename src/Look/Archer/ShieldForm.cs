namespace Kelthorn.Look;

/// <summary>Size and shape of a shield: small and round, medium and tapering downwards, or tall with straight sides.</summary>
public enum ShieldForm { Small, Medium, Big }
