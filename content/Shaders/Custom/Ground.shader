// The faces of ground: layers with straight edges, lighter and darker, like the rocks below islands. The pattern continues across cells.
uniform float rise;

float zigzag(float at) { return abs(fract(at) * 2.0 - 1.0); }

// 1 where the value is above 0, with an edge as soft as a pixel is wide.
float above(float value, float pixel) { return clamp(value / pixel + 0.5, 0.0, 1.0); }

vec4 paint(vec2 uv, vec4 color)
{
  float y = worldPosition.y - rise;
  float z = worldPosition.z;
  float deep = (y + 1.1 * zigzag(z * 0.13) + 0.5 * zigzag(z * 0.31 + 0.3)) * 0.27;
  float steep = (y - 2.6 * zigzag(z * 0.09 + 0.2)) * 0.21;
  float dark = above(zigzag(deep) - 0.56, 2.0 * fwidth(deep));
  float light = above(zigzag(steep) - 0.62, 2.0 * fwidth(steep));
  // Distant layers in front and behind may move with the camera: they stay plain, or the pattern would slide over them.
  float isLevel = step(abs(worldPosition.x), 1000.0);
  return vec4(color.rgb * (1.0 + isLevel * (0.07 * light - 0.09 * dark)), color.a);
}
