namespace Kelthorn.Look;

/// <summary>The sections of the table. Props are held by emoji only.</summary>
public enum ItemKind { Head, Glasses, Beard, Bow, Sticker, Prop, Emoji }
