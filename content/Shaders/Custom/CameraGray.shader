// Controls that can't be used now: their image without its colors.
vec4 paint(vec2 uv, vec4 color) {
  vec4 texel = texture(mainTexture, uv) * color;
  return vec4(vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), texel.a);
}
