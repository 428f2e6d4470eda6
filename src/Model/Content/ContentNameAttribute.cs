namespace Kelthorn.Content;

/// <summary>
/// Base class for attributes that mark a setting as the name of a sprite, a sound or another resource. The content check reports names that
/// don't exist. An empty name is allowed.
/// </summary>
/// <param name="kind">Kind of resource, such as "sprite". Used in error messages.</param>
[AttributeUsage(AttributeTargets.Property)]
public abstract class ContentNameAttribute(string kind) : Attribute
{
    public string Kind => kind;
}

/// <summary>Marks a setting that holds the localisation key of a text.</summary>
public sealed class TextKeyAttribute() : ContentNameAttribute("text");

/// <summary>Marks a setting that holds the name of a sprite in <see cref="Engine.Sprites"/>.</summary>
public sealed class SpriteNameAttribute() : ContentNameAttribute("sprite");

/// <summary>Marks a setting that holds the name of a template in <see cref="Engine.Templates"/>.</summary>
public sealed class TemplateNameAttribute() : ContentNameAttribute("template");

/// <summary>Marks a setting that holds the name of a sound effect or music track in content/Sounds.</summary>
public sealed class SoundNameAttribute() : ContentNameAttribute("sound");
