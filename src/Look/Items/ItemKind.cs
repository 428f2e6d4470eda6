namespace Kelthorn.Look;

public enum ItemKind { Head, Glasses, Beard, Bow, Sticker, Prop, Emoji }
