namespace Kelthorn.Look;

/// <summary>State of a gift slot: empty, or with a gift that is locked, being opened or ready to be taken.</summary>
public enum GiftState { Empty, Locked, Opening, Ready }
