namespace Kelthorn.Content;

/// <summary>Marks names that must lead somewhere. The content check looks up each of them; an empty one stands for nothing.</summary>
/// <param name="kind">What they are names of, for the report.</param>
[AttributeUsage(AttributeTargets.Property)]
public abstract class ContentNameAttribute(string kind) : Attribute
{
    public string Kind => kind;
}

/// <summary>The key of a text in the tables of all languages.</summary>
public sealed class TextKeyAttribute() : ContentNameAttribute("text");

/// <summary>A sprite that <see cref="Engine.Sprites"/> knows.</summary>
public sealed class SpriteNameAttribute() : ContentNameAttribute("sprite");

/// <summary>A template that <see cref="Engine.Templates"/> knows.</summary>
public sealed class TemplateNameAttribute() : ContentNameAttribute("template");

/// <summary>An effect or a tune of the game's book of sounds.</summary>
public sealed class SoundNameAttribute() : ContentNameAttribute("sound");
