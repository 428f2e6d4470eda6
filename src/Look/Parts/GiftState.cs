namespace Kelthorn.Look;

/// <summary>State of a gift slot: empty, or holding a gift that is locked, opening or ready to be taken.</summary>
public enum GiftState { Empty, Locked, Opening, Ready }
