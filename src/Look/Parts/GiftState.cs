namespace Kelthorn.Look;

/// <summary>A place for a gift: free, waiting, being opened, ready to be taken.</summary>
public enum GiftState { Empty, Locked, Opening, Ready }
