namespace Kelthorn.Look;

/// <summary>Kind of an item. The item table has a section for each kind. Only emoji use props.</summary>
public enum ItemKind { Head, Glasses, Beard, Bow, Sticker, Prop, Emoji }
