namespace Kelthorn.Look;

/// <summary>Kinds of items, each with its own section in the item table. Props appear only in emoji.</summary>
public enum ItemKind { Head, Glasses, Beard, Bow, Sticker, Prop, Emoji }
