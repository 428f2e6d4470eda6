namespace Kelthorn.Look;

/// <summary>State of a gift slot: empty, or holding a gift that is locked, unlocking (its timer is running) or ready to open.</summary>
public enum GiftState { Empty, Locked, Opening, Ready }
