namespace Kelthorn.Look;

public enum GiftState { Empty, Locked, Opening, Ready }
