namespace Kelthorn.Customization;

/// <summary>What an archer wears on his head.</summary>
public readonly record struct CustomizationParams(HatType HatType, GlassesType GlassesType, BeardType BeardType);
